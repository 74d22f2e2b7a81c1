#include "platform/gl/drawlist.h"

#include <cstring>

namespace Layer {

void DrawList::Clear()
{
    vertices.clear();
    runs.clear();
}

void DrawList::Add(const RunState& state, const std::shared_ptr<const TextureTexels>& texture,
    std::initializer_list<ListVertex> corners)
{
    if (runs.empty() || runs.back().state != state || runs.back().texture != texture)
        runs.push_back({ state, texture, 0 });
    runs.back().vertices += corners.size();
    vertices.insert(vertices.end(), corners);
}

bool DrawList::operator==(const DrawList& other) const
{
    return runs == other.runs
        && (vertices.empty()
            || memcmp(vertices.data(), other.vertices.data(), vertices.size() * sizeof(ListVertex)) == 0);
}

}
