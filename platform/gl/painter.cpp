#include "platform/gl/painter.h"

#include <algorithm>
#include <array>

#include "platform/gl/egl.h"

namespace Layer {

// Upside down, so that the rows are read back from the top.
static constexpr char vertexShader[] = R"(#version 120
    attribute vec2 place;
    attribute vec4 texel, colour;
    varying vec4 at, tint;
    void main() { gl_Position = vec4(place.x, -place.y, 0, 1); at = texel; tint = colour; })";

static constexpr char fragmentStart[] = R"(#version 120
    uniform sampler2D image;
    varying vec4 at, tint;)";

// In the order of Shading. Between two pixels a smooth line gives each more than half, or it would look dim.
static constexpr std::array fragmentShaders = {
    "void main() { gl_FragColor = vec4(tint.rgb, tint.a * min(1.25 - 1.25 * abs(at.x), 1.0)); }",
    "void main() { gl_FragColor = tint * texture2D(image, at.xy); }",
    R"(void main() {
        vec2 across = vec2(at.z, -at.w);
        gl_FragColor = tint * 0.25 * (texture2D(image, at.xy + at.zw) + texture2D(image, at.xy - at.zw)
            + texture2D(image, at.xy + across) + texture2D(image, at.xy - across));
    })",
};

enum Attribute { Place, Texel, Colour };

class Painter {
public:
    bool Paint(const DrawList& list, const Pixels& picture);

private:
    struct Uploaded {
        std::shared_ptr<const TextureTexels> texels;
        GLuint name = 0;
        Sampling sampling = {};
    };

    bool MakePrograms();
    void DrawRuns(const DrawList& list, int height);
    void Bind(const std::shared_ptr<const TextureTexels>& texels, const Sampling& sampling);
    Uploaded& Upload(const std::shared_ptr<const TextureTexels>& texels);

    MachineGl* const gl = MachineGl::Load();
    std::array<GLuint, fragmentShaders.size()> programs = {};
    bool hasPrograms = false;
    std::vector<Uploaded> textures;
};

bool Painter::MakePrograms()
{
    auto attach = [&](GLuint program, GLenum stage, std::initializer_list<const char*> source) {
        const GLuint shader = gl->CreateShader(stage);
        gl->ShaderSource(shader, source.size(), source.begin(), nullptr);
        gl->CompileShader(shader);
        gl->AttachShader(program, shader);
    };
    for (size_t i = 0; i < programs.size(); i++) {
        const GLuint program = programs[i] = gl->CreateProgram();
        attach(program, GL_VERTEX_SHADER, { vertexShader });
        attach(program, GL_FRAGMENT_SHADER, { fragmentStart, fragmentShaders[i] });
        gl->BindAttribLocation(program, Place, "place");
        gl->BindAttribLocation(program, Texel, "texel");
        gl->BindAttribLocation(program, Colour, "colour");
        gl->LinkProgram(program);
        GLint isLinked = 0;
        gl->GetProgramiv(program, GL_LINK_STATUS, &isLinked);
        if (!isLinked)
            return false;
    }
    for (const Attribute attribute : { Place, Texel, Colour })
        gl->EnableVertexAttribArray(attribute);
    return true;
}

Painter::Uploaded& Painter::Upload(const std::shared_ptr<const TextureTexels>& texels)
{
    std::erase_if(textures, [&](const Uploaded& texture) {
        const bool isForgotten = texture.texels.use_count() == 1;
        if (isForgotten)
            gl->DeleteTextures(1, &texture.name);
        return isForgotten;
    });
    Uploaded& texture = textures.emplace_back(Uploaded { texels });
    gl->GenTextures(1, &texture.name);
    gl->BindTexture(GL_TEXTURE_2D, texture.name);
    gl->TexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texels->width, texels->height, 0, GL_BGRA, GL_UNSIGNED_BYTE,
        texels->values.data());
    return texture;
}

void Painter::Bind(const std::shared_ptr<const TextureTexels>& texels, const Sampling& sampling)
{
    const auto found = std::ranges::find(textures, texels, &Uploaded::texels);
    Uploaded& texture = found != textures.end() ? *found : Upload(texels);
    gl->BindTexture(GL_TEXTURE_2D, texture.name);
    if (texture.sampling == sampling)
        return;
    texture.sampling = sampling;
    if (sampling.minify != GL_LINEAR && sampling.minify != GL_NEAREST)
        gl->GenerateMipmap(GL_TEXTURE_2D);
    auto wrap = [](unsigned mode) { return mode == GL_REPEAT ? GL_REPEAT : GL_CLAMP_TO_EDGE; };
    gl->TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, sampling.minify);
    gl->TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, sampling.magnify);
    gl->TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap(sampling.wrapS));
    gl->TexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap(sampling.wrapT));
}

void Painter::DrawRuns(const DrawList& list, int height)
{
    const ListVertex& first = list.vertices.front();
    gl->VertexAttribPointer(Place, 2, GL_FLOAT, GL_FALSE, sizeof first, &first.x);
    gl->VertexAttribPointer(Texel, 4, GL_FLOAT, GL_FALSE, sizeof first, &first.s);
    gl->VertexAttribPointer(Colour, GL_BGRA, GL_UNSIGNED_BYTE, GL_TRUE, sizeof first, &first.color);

    int done = 0;
    for (const auto& [state, texture, vertices] : list.runs) {
        const Viewport& view = state.viewport;
        gl->Viewport(view.x, height - view.y - view.height, view.width, view.height);
        gl->UseProgram(programs[size_t(state.shading)]);
        (state.blends ? gl->Enable : gl->Disable)(GL_BLEND);
        if (state.blends)
            gl->BlendFunc(state.sourceFactor, state.destinationFactor);
        if (texture)
            Bind(texture, state.sampling);
        gl->DrawArrays(GL_TRIANGLES, done, vertices);
        done += vertices;
    }
}

bool Painter::Paint(const DrawList& list, const Pixels& picture)
{
    if (!gl || !gl->Enter(picture.width, picture.height))
        return false;
    if (!programs[0])
        hasPrograms = MakePrograms();
    if (hasPrograms) {
        gl->Clear(GL_COLOR_BUFFER_BIT);
        if (!list.runs.empty())
            DrawRuns(list, picture.height);
        gl->ReadPixels(0, 0, picture.width, picture.height, GL_BGRA, GL_UNSIGNED_BYTE, picture.bits);
    }
    gl->Leave();
    return hasPrograms;
}

bool Paint(const DrawList& list, const Pixels& picture)
{
    static Painter& painter = *new Painter;
    return painter.Paint(list, picture);
}

}
