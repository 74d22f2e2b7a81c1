#include "outside/vlxgl/vlxgl.h"

#include <cmath>
#include <map>
#include <memory>
#include <numbers>
#include <vector>

namespace {

struct List {
    Transform toOwnUnits; // from the pixels in which it was recorded
    std::vector<Step> steps;
    int users = 1;
};

}

// A list shares ownership of those that it calls. They were complete before it, so there are no cycles.
using SharedList = std::shared_ptr<List>;

static std::map<int, SharedList> lists;
static std::map<std::pair<int, char>, SharedList> glyphs; // by font and character, for all views
static SharedList recording;
static int nextNumber;

bool IsRecording() { return recording != nullptr; }
void Record(Step step) { recording->steps.push_back(std::move(step)); }
void ForgetGlyphs() { glyphs.clear(); }

static bool HasView() { return gdi.getLineWidth() > 0; }
static VLXpoint PixelsPerUnit() { return VLXpoint { gdi.viewScaleX(), gdi.viewScaleY() } * units; }
static Transform Scaling(const VLXpoint& factors) { return { {}, { factors.x, 0 }, { 0, factors.y } }; }

// Scaled, turned counter-clockwise, then moved.
static Transform Placed(const VLXpoint& offset, double angle, double scaleX, double scaleY)
{
    const double radians = std::fmod(angle, 360) * std::numbers::pi / 180;
    const double cosine = std::cos(radians), sine = std::sin(radians);
    return { offset, VLXpoint { cosine, -sine } * scaleX, VLXpoint { sine, cosine } * scaleY };
}

static void Replay(const List& list, const Transform& toPixels)
{
    const Transform whole = toPixels.After(list.toOwnUnits);
    for (const Step& step : list.steps)
        step(whole);
}

static void Call(const SharedList& list, const Transform& toPixels)
{
    if (!recording)
        Replay(*list, toPixels);
    else if (list != recording)
        Record([list, toPixels](const Transform& outer) { Replay(*list, outer.After(toPixels)); });
}

int VGLnewCallList(int)
{
    if (recording || !HasView())
        return -1;
    const VLXpoint unit = PixelsPerUnit();
    lists[nextNumber] = recording = std::make_shared<List>(Scaling({ 1 / unit.x, 1 / unit.y }));
    return nextNumber++;
}

void VGLendCallList() { recording = nullptr; }

void VGLcallList(int list) { VGLcallListExtended(list, {}, 0, 1, 1); }

// The offset is in drawing units.
void VGLcallListExtended(int list, VLXpoint offset, double angle, double scaleX, double scaleY)
{
    if (const auto found = lists.find(list); found != lists.end() && HasView())
        Call(found->second, Scaling(PixelsPerUnit()).After(Placed(offset, angle, scaleX, scaleY)));
}

int VGLdeleteCallList(int list)
{
    const auto found = lists.find(list);
    if (found == lists.end() || --found->second->users > 0)
        return 0;
    lists.erase(found);
    return 1;
}

bool VGLisListAllocated(int list) { return lists.contains(list); }

void VGLregisterCallListUse(int list)
{
    if (lists.contains(list))
        lists[list]->users++;
}

// Glyphs are recorded and placed in pixels, whatever the drawing units are.
void VGLfontNewCallList(int, int font, char character)
{
    VGLfontDeleteCallList(font, character);
    if (!recording && HasView())
        glyphs[{ font, character }] = recording = std::make_shared<List>();
}

void VGLfontEndCallList() { recording = nullptr; }

void VGLfontCallList(int font, char character) { VGLfontCallListExtended(font, character, {}, 0, 1, 1); }

void VGLfontCallListExtended(
    int font, char character, VLXpoint offset, double angle, double scaleX, double scaleY)
{
    if (const auto found = glyphs.find({ font, character }); found != glyphs.end())
        Call(found->second, Placed(offset, angle, scaleX, scaleY));
}

void VGLfontDeleteCallList(int font, char character) { glyphs.erase({ font, character }); }

bool VGLfontIsListAllocated(int font, char character) { return glyphs.contains({ font, character }); }
