#include "engine/gl_canvas.h"

#include <GLES2/gl2.h>

#include <cstddef>
#include <string>

#include "base/log.h"
#include "engine/texture.h"

namespace {

// `source` tells where a corner's colour comes from: 0 to 6 are pages of pictures, 7 the glyphs, 8 nothing.
static_assert(Canvas::kPages == 7);
constexpr auto kVertexShader = R"(
uniform vec2 frame;
uniform vec2 pages[8];
attribute vec2 place;
attribute vec2 pixel;
attribute vec4 tint;
attribute vec4 effect;
varying vec2 at;
varying vec4 colour;
varying vec3 mix_in;
void main() {
    gl_Position = vec4(place / frame * 2.0 - 1.0, 0.0, 1.0);
    float source = effect.x * 255.0;
    at = pixel / pages[int(min(source + 0.5, 7.0))];
    colour = tint;
    mix_in = vec3(source, effect.y, effect.z);
}
)";

constexpr auto kFragmentShader = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
uniform sampler2D sheets[8];
varying vec2 at;
varying vec4 colour;
varying vec3 mix_in;
void main() {
    vec4 texel = vec4(1.0);  // of smaller pictures rather the sharper version
    if (mix_in.x < 0.5) texel = texture2D(sheets[0], at, -0.5);
    else if (mix_in.x < 1.5) texel = texture2D(sheets[1], at, -0.5);
    else if (mix_in.x < 2.5) texel = texture2D(sheets[2], at, -0.5);
    else if (mix_in.x < 3.5) texel = texture2D(sheets[3], at, -0.5);
    else if (mix_in.x < 4.5) texel = texture2D(sheets[4], at, -0.5);
    else if (mix_in.x < 5.5) texel = texture2D(sheets[5], at, -0.5);
    else if (mix_in.x < 6.5) texel = texture2D(sheets[6], at, -0.5);
    else if (mix_in.x < 7.5) texel = texture2D(sheets[7], at).aaaa;
#ifdef CARVING
    if (texel.a <= 0.0) discard;
#endif
    vec4 result = texel * colour;
    result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114))), mix_in.y);
    gl_FragColor = vec4(mix(result.rgb, vec3(result.a), mix_in.z), result.a);
}
)";

unsigned compile(GLenum kind, const std::string& text) {
    const unsigned shader = glCreateShader(kind);
    const char* lines = text.c_str();
    glShaderSource(shader, 1, &lines, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char reason[1000] = "";
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        log_line("GlCanvas", {{"Shader", reason}}, "notCompiled");
    }
    return shader;
}

enum Attribute : unsigned { kPlace, kPixel, kTint, kEffect };

}  // namespace

GlCanvas::GlCanvas(Size frame) : Canvas(frame) {
    drawing_ = build(false);
    carving_ = build(true);

    // All quads are cut into triangles in the same way, so the order of corners never changes.
    std::vector<uint16_t> order;
    order.reserve(kMostQuads * 6);
    for (size_t quad = 0; quad < kMostQuads; ++quad) {
        for (const size_t corner : {0, 1, 2, 2, 1, 3}) order.push_back(static_cast<uint16_t>(quad * 4 + corner));
    }
    glGenBuffers(1, &order_);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, order_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(order.size() * sizeof order[0]), order.data(),
                 GL_STATIC_DRAW);
    glGenBuffers(1, &corners_);
}

GlCanvas::~GlCanvas() {
    glDeleteBuffers(1, &order_);
    glDeleteBuffers(1, &corners_);
    glDeleteProgram(drawing_.id);
    glDeleteProgram(carving_.id);
}

GlCanvas::Program GlCanvas::build(bool carving) const {
    const unsigned id = glCreateProgram();
    const unsigned vertex = compile(GL_VERTEX_SHADER, kVertexShader);
    const unsigned fragment =
        compile(GL_FRAGMENT_SHADER, std::string(carving ? "#define CARVING\n" : "") + kFragmentShader);
    glAttachShader(id, vertex);
    glAttachShader(id, fragment);
    glBindAttribLocation(id, kPlace, "place");
    glBindAttribLocation(id, kPixel, "pixel");
    glBindAttribLocation(id, kTint, "tint");
    glBindAttribLocation(id, kEffect, "effect");
    glLinkProgram(id);
    GLint linked = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &linked);
    if (!linked) {
        char reason[1000] = "";
        glGetProgramInfoLog(id, sizeof reason, nullptr, reason);
        log_line("GlCanvas", {{"Program", reason}}, "notLinked");
    }
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    glUseProgram(id);
    constexpr GLint kUnits[] = {0, 1, 2, 3, 4, 5, 6, 7};
    glUniform1iv(glGetUniformLocation(id, "sheets"), kPages + 1, kUnits);
    return {id, glGetUniformLocation(id, "frame"), glGetUniformLocation(id, "pages")};
}

void GlCanvas::use(const Program& program) const {
    glUseProgram(program.id);
    glUniform2f(program.frame, frame().w, frame().h);
}

void GlCanvas::begin(const View& view, Color background) {
    view_ = view;
    work_ = {};
    start_frame({static_cast<float>(view.w), static_cast<float>(view.h)});
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);  // also beside the frame
    glViewport(view.x, view.y, view.w, view.h);
    glEnable(GL_SCISSOR_TEST);
    set_scissor({0, 0, frame().w, frame().h});
    glClearColor(static_cast<float>(background.r) / 255, static_cast<float>(background.g) / 255,
                 static_cast<float>(background.b) / 255, 1);
    glClearStencil(0);
    glStencilMask(0xff);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    set_stencil(Stencil::Ignore, 0);

    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, order_);
    glBindBuffer(GL_ARRAY_BUFFER, corners_);
    for (const unsigned attribute : {kPlace, kPixel, kTint, kEffect}) glEnableVertexAttribArray(attribute);
    const auto attribute = [](unsigned index, int count, GLenum type, bool fraction, size_t offset) {
        glVertexAttribPointer(index, count, type, fraction, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(kPlace, 2, GL_FLOAT, false, offsetof(Vertex, x));
    attribute(kPixel, 2, GL_FLOAT, false, offsetof(Vertex, u));
    attribute(kTint, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, tint));
    attribute(kEffect, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, source));
}

void GlCanvas::submit(const Batch& batch) {
    ++work_.batches;
    work_.quads += static_cast<int>(batch.corners.size() / 4);
    std::array<float, 2 * (kPages + 1)> sizes;
    sizes.fill(1);
    for (size_t i = 0; i < batch.textures.size(); ++i) {
        if (!batch.textures[i]) continue;
        batch.textures[i]->bind(static_cast<int>(i));
        const Size size = batch.textures[i]->size();
        sizes[i * 2] = size.w;
        sizes[i * 2 + 1] = size.h;
    }
    work_.mark.add(batch);  // now that its textures have all that they wait for
    glUniform2fv(carves_ ? carving_.pages : drawing_.pages, kPages + 1, sizes.data());
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch.corners.size_bytes()), batch.corners.data(),
                 GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.corners.size() / 4 * 6), GL_UNSIGNED_SHORT, nullptr);
}

void GlCanvas::set_scissor(const Rect& box) {
    work_.mark.add(box);
    const float x = static_cast<float>(view_.w) / frame().w, y = static_cast<float>(view_.h) / frame().h;
    const auto left = static_cast<int>(std::lround(box.x * x)), low = static_cast<int>(std::lround(box.y * y));
    const auto right = static_cast<int>(std::lround((box.x + box.w) * x));
    const auto top = static_cast<int>(std::lround((box.y + box.h) * y));
    glScissor(view_.x + left, view_.y + low, std::max(0, right - left), std::max(0, top - low));
}

void GlCanvas::set_stencil(Stencil stencil, int depth) {
    carves_ = stencil == Stencil::Carve || stencil == Stencil::Fill;
    use(carves_ ? carving_ : drawing_);
    glColorMask(!carves_, !carves_, !carves_, !carves_);
    if (stencil == Stencil::Ignore) return glDisable(GL_STENCIL_TEST);
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(GL_EQUAL, depth, 0xff);
    glStencilOp(GL_KEEP, GL_KEEP, stencil == Stencil::Carve ? GL_INCR : stencil == Stencil::Fill ? GL_DECR : GL_KEEP);
}
