/*
 * Carries out a painter's list of steps with OpenGL. A run uploads the vertices once, then goes
 * through the steps: opening a layer binds and clears its multisampled canvas or the window,
 * drawing sends quads through one of four shader programs, and closing merges a canvas into a
 * texture and returns to the layer below. A filter step can then draw that texture. Much state
 * passes between the methods through the GL context, such as bound buffers, the active texture
 * unit and the scissor, so the order of calls inside them matters.
 */
#include "stage/renderer.h"

#include "stage/card.h"
#include "stage/filter.h"
#include "stage/log.h"

#include <epoxy/gl.h>

#include <cmath>
#include <cstddef>

namespace stage {

// An upper bound: canvas() takes fewer if the card offers fewer.
static constexpr int samplesWanted = 4;
static constexpr std::size_t quadsAtOnce = 16384;  // as many as short indices reach

// Places come in pixels of the layer, and view scales and moves them to GL's range of -1 to 1. The
// limits are flat because they belong to the quad as a whole and mustn't be blended between
// corners.
static const char* const vertexShader = R"(#version 330 core
layout(location = 0) in vec2 place;
layout(location = 1) in vec2 at;
layout(location = 2) in vec4 paint;
layout(location = 3) in vec4 bounds;
uniform vec4 view;
out vec2 texel;
out vec4 color;
flat out vec4 limits;
void main() {
    gl_Position = vec4(place * view.xy + view.zw, 0, 1);
    texel = at;
    color = paint;
    limits = bounds;
})";

// Texture coordinates are in texels here, so they stay right when a texture is larger than the
// part in use. Limits of 10 to 20 clamp to 10.5 to 19.5. A left limit beyond the right one marks a
// quad without a picture, which gets its plain colour.
static const char* const fragmentStart = R"(#version 330 core
in vec2 texel;
in vec4 color;
flat in vec4 limits;
uniform sampler2D picture;
out vec4 result;
// Half a texel inside the limits the neighbours in the atlas have no part in the colour.
vec4 pictureAt(vec2 at) {
    return texture(picture, clamp(at, limits.xy + 0.5, limits.zw - 0.5) / vec2(textureSize(picture, 0)));
}
vec4 seen() { return limits.x > limits.z ? vec4(1) : pictureAt(texel); }
)";

static const char* const plainShader = "void main() { result = seen() * color; }";

// A discarded pixel leaves the stencil as it is, so the mask takes the picture's shape and not
// that of its quad.
static const char* const maskShader = R"(void main() {
    if (seen().a < 0.5) discard;
    result = vec4(1);
})";

// Light that was added to an empty place has colour, but no alpha: it counts with its strongest part.
static const char* const colorShader = R"(uniform mat4 matrix;
uniform vec4 offset;
void main() {
    vec4 c = seen();
    float strength = max(c.a, max(c.r, max(c.g, c.b)));
    vec3 straight = c.rgb / max(strength, 0.001);
    vec4 changed = clamp(matrix * vec4(straight, strength) + offset, 0, 1);
    float alpha = clamp((matrix * vec4(straight, c.a) + offset).a, 0, 1);
    result = vec4(changed.rgb * changed.a, alpha) * color;
})";

// A red of 128 moves nothing; 0 fetches the colour from half the shift backwards, 255 from nearly
// half of it forwards.
static const char* const displacementShader = R"(uniform sampler2D map;
uniform mat3 toMap;
uniform vec2 shift;
void main() {
    float red = texture(map, (toMap * vec3(texel, 1)).xy).r * 255;
    result = pictureAt(texel + (red - 128) / 256 * shift) * color;
})";

// Doesn't ask whether compiling worked: a broken shader makes the linking in program() fail, which
// is reported there. GL joins both parts, and the version line has to be the very first.
static GLuint compiled(GLenum kind, const char* start, const char* rest) {
    const GLuint shader = glCreateShader(kind);
    const char* const parts[] = {start, rest};
    glShaderSource(shader, 2, parts, nullptr);
    glCompileShader(shader);
    return shader;
}

Painter::Renderer::Program Painter::Renderer::program(const char* fragment) {
    const GLuint id = glCreateProgram();
    const GLuint shaders[] = {compiled(GL_VERTEX_SHADER, vertexShader, ""),
                              compiled(GL_FRAGMENT_SHADER, fragmentStart, fragment)};
    for (const GLuint shader : shaders) {
        glAttachShader(id, shader);
        // Only marks the shader; it lives on as long as the program it's attached to.
        glDeleteShader(shader);
    }
    glLinkProgram(id);
    int linked = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &linked);
    if (!linked) {
        char reason[1000];
        glGetProgramInfoLog(id, sizeof reason, nullptr, reason);
        report("window", text("the graphics card refuses a shader: ", reason));
    }
    const auto uniform = [&](const char* name) { return glGetUniformLocation(id, name); };
    // Uniforms are set in the program in use. The picture is read from texture unit 0, the map
    // from unit 1, as filterProgram() binds them.
    glUseProgram(id);
    glUniform1i(uniform("picture"), 0);
    glUniform1i(uniform("map"), 1);
    // A name that a shader lacks gives -1, which GL ignores when it's set, so one struct fits all
    // four programs.
    return {id, uniform("view"), uniform("matrix"), uniform("offset"), uniform("toMap"), uniform("shift")};
}

// Needs a current GL context, since the programs are built before the body runs.
Painter::Renderer::Renderer()
    : window_(card::window()),
      plain_(program(plainShader)),
      mask_(program(maskShader)),
      color_(program(colorShader)),
      displacement_(program(displacementShader)),
      nothing_(Picture{1, 1, Bytes(4)}) {
    GLuint arrays = 0, indices = 0;
    glGenVertexArrays(1, &arrays);
    // Stays bound from here on. It records the attributes and the index buffer, so it must be
    // bound before either is set.
    glBindVertexArray(arrays);
    glGenBuffers(1, &buffer_);
    // run() uploads to this binding without renewing it; the attributes below also refer to the
    // buffer bound now.
    glBindBuffer(GL_ARRAY_BUFFER, buffer_);
    const auto attribute = [](GLuint place, int count, GLenum type, bool normalized, std::size_t offset) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, count, type, normalized, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, false, offsetof(Vertex, x));
    attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, u));
    // Normalized: a byte of 255 arrives as 1.0. The limits below aren't, so texel 300 arrives as
    // 300.0.
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    attribute(3, 4, GL_SHORT, false, offsetof(Vertex, limits));

    // Two triangles a quad that share the edge from corner 1 to 2: 0 1 2, 2 1 3, then 4 5 6, 6 5 7
    // for the next. The last index is 65535, the highest that 16 bits hold.
    std::vector<std::uint16_t> corners;
    for (std::size_t first = 0; first < quadsAtOnce * 4; first += 4)
        for (const std::size_t corner : {0, 1, 2, 2, 1, 3})
            corners.push_back(static_cast<std::uint16_t>(first + corner));
    glGenBuffers(1, &indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, std::ssize(corners) * 2, corners.data(), GL_STATIC_DRAW);
    glGenFramebuffers(1, &merging_);
}

// Opening and closing steps must be nested properly, and a drawing step needs an open layer.
// Pointers to the steps are kept in layers_ until their layers close.
void Painter::Renderer::run(const std::vector<Step>& steps, const std::vector<Vertex>& vertices,
                            std::size_t vertexCount) {
    // The vector may be longer than what's in use; the rest isn't uploaded.
    const auto bytes = static_cast<GLsizeiptr>(vertexCount * sizeof(Vertex));
    glBufferData(GL_ARRAY_BUFFER, bytes, vertices.data(), GL_STREAM_DRAW);
    glEnable(GL_BLEND);
    for (const Step& step : steps) {
        // A layer is closed with the step that opened it, which holds its size and target, not
        // with the closing step.
        if (step.kind == Step::Kind::open)
            open(step);
        else if (step.kind == Step::Kind::close)
            close(*layers_.back());
        else
            draw(step);
    }
}

// Gives the canvas of this depth, made anew if it's too small. The reference holds only until the
// next call, which may move the vector's contents.
Painter::Renderer::Canvas& Painter::Renderer::canvas(int depth, int width, int height) {
    canvases_.resize(std::max(canvases_.size(), static_cast<std::size_t>(depth) + 1));
    Canvas& canvas = canvases_[static_cast<std::size_t>(depth)];
    if (canvas.width >= width && canvas.height >= height) return canvas;
    // Grows in both directions and never shrinks here: with 800 x 600 at hand and 400 x 900 wanted
    // it becomes 800 x 900, so alternating sizes don't rebuild it each time.
    width = std::max(width, canvas.width);
    height = std::max(height, canvas.height);
    freeCanvas(canvas);
    int most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    const int samples = std::min(most, samplesWanted);
    // Attaches to the framebuffer bound at that moment, so the canvas must be bound before the two
    // calls. Both buffers need the same number of samples.
    const auto buffer = [&](GLuint& id, GLenum format, GLenum place) {
        glGenRenderbuffers(1, &id);
        glBindRenderbuffer(GL_RENDERBUFFER, id);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, id);
    };
    glGenFramebuffers(1, &canvas.framebuffer);
    glBindFramebuffer(GL_FRAMEBUFFER, canvas.framebuffer);
    buffer(canvas.color, GL_RGBA8, GL_COLOR_ATTACHMENT0);
    buffer(canvas.stencil, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT);
    canvas.width = width;
    canvas.height = height;
    return canvas;
}

// GL ignores the name 0, so an empty canvas may come here too. The reset size makes canvas() build
// a new one at the next need.
void Painter::Renderer::freeCanvas(Canvas& canvas) {
    glDeleteFramebuffers(1, &canvas.framebuffer);
    glDeleteRenderbuffers(1, &canvas.color);
    glDeleteRenderbuffers(1, &canvas.stencil);
    canvas = {};
}

// One texture for each depth, grown like a canvas and used again. It can be larger than the layer;
// then only its first rows and columns hold the layer.
Texture& Painter::Renderer::filterPicture(const Step& layer) {
    const auto place = static_cast<std::size_t>(layer.depth);
    filterPictures_.resize(std::max(filterPictures_.size(), place + 1));
    auto& texture = filterPictures_[place];
    if (!texture) texture = std::make_unique<Texture>(Picture{});
    if (texture->width() < layer.width || texture->height() < layer.height)
        texture->upload({std::max(texture->width(), layer.width), std::max(texture->height(), layer.height), {}});
    return *texture;
}

void Painter::Renderer::open(const Step& layer) {
    layers_.push_back(&layer);
    if (!layer.isWindow()) canvas(layer.depth, layer.width, layer.height);
    // Binds the framebuffer, which canvas() does only when it builds one.
    use(layer);
    // Clearing obeys the scissor and the colour mask. use() has just narrowed the scissor to the
    // seen part, and an earlier draw may have switched colours off, so both are opened wide first.
    glScissor(0, 0, layer.width, layer.height);
    glColorMask(true, true, true, true);
    glClearColor(0, 0, 0, layer.depth == 0 ? 1 : 0);
    // Depth lies in the same buffer as the stencil: clearing both is faster than sparing it.
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
    // Puts the scissor back to the seen part.
    use(layer);
}

void Painter::Renderer::close(const Step& layer) {
    // Taken off first, so that the last entry is the layer to go on with.
    layers_.pop_back();
    if (!layer.isWindow()) {
        const Texture& target = layer.picture ? *layer.picture : filterPicture(layer);
        Canvas& from = canvases_[static_cast<std::size_t>(layer.depth)];
        // Copying between framebuffers obeys the scissor, which would cut the picture. use() turns
        // it on again.
        glDisable(GL_SCISSOR_TEST);
        glBindFramebuffer(GL_READ_FRAMEBUFFER, from.framebuffer);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, merging_);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.id(), 0);
        // Merges the samples of each pixel into one. That needs rectangles of equal size, so
        // nothing is scaled here.
        glBlitFramebuffer(0, 0, layer.width, layer.height, 0, 0, layer.width, layer.height, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
        if (layer.picture) freeCanvas(from);  // such layers are large and rare
    }
    if (!layers_.empty()) use(*layers_.back());
}

/// Goes on drawing into an open layer.
void Painter::Renderer::use(const Step& layer) {
    // A picture's first row is the top one, the window's is the bottom one.
    const bool window = layer.isWindow();
    const auto width = static_cast<float>(layer.width), height = static_cast<float>(layer.height);
    // In a layer 200 wide, x = 0 becomes -1 and x = 200 becomes 1. The top, y = 0, becomes 1 in
    // the window and -1 in a picture.
    view_ = {2 / width, (window ? -2 : 2) / height, -1, window ? 1.F : -1.F};
    glBindFramebuffer(GL_FRAMEBUFFER, window ? 0 : canvases_[static_cast<std::size_t>(layer.depth)].framebuffer);
    glViewport(0, 0, layer.width, layer.height);
    // Edges are rounded, not the size, so areas that share an edge also share it in pixels.
    const int left = static_cast<int>(std::lround(layer.seen.x)),
              right = static_cast<int>(std::lround(layer.seen.right()));
    const int top = static_cast<int>(std::lround(layer.seen.y)),
              bottom = static_cast<int>(std::lround(layer.seen.bottom()));
    glEnable(GL_SCISSOR_TEST);
    // GL counts from the first row, in the window from the bottom: with a height of 1080 and a
    // seen bottom of 100 the scissor begins at 980.
    glScissor(left, window ? layer.height - bottom : top, right - left, bottom - top);
}

static GLenum factor(BlendFactor factor) {
    switch (factor) {
        case BlendFactor::one:
            return GL_ONE;
        case BlendFactor::oneMinusSourceColor:
            return GL_ONE_MINUS_SRC_COLOR;
        case BlendFactor::oneMinusSourceAlpha:
            return GL_ONE_MINUS_SRC_ALPHA;
        case BlendFactor::destinationColor:
            return GL_DST_COLOR;
        // What lies below is opaque in the end, also where it's still missing in a layer.
        case BlendFactor::destinationAlpha:
            return GL_ONE;
    }
    return GL_ONE;
}

static void setBlend(const Blend& blend) {
    const GLenum source = factor(blend.source), destination = factor(blend.destination);
    // Added light covers nothing.
    const bool light = destination == GL_ONE;
    // Light leaves the alpha below as it was: 0 times its own plus 1 times the other.
    glBlendFuncSeparate(source, destination, light ? GL_ZERO : source, destination);
}

// Draws quads into the layer opened last. Steps that add or remove a mask change only the stencil.
// A filter step must carry the depth of the layer that was closed for it, since its texture is
// looked up by that.
void Painter::Renderer::draw(const Step& step) {
    const bool seen = step.stencil == Step::Stencil::see;
    // filterProgram() also sets the filter's own uniforms; it falls back to plain_ if the filter
    // can't be applied.
    const Program& program = step.filter ? filterProgram(step) : seen ? plain_ : mask_;
    glUseProgram(program.id);
    glUniform4fv(program.view, 1, view_.data());
    const unsigned picture = step.filter    ? filterPictures_[static_cast<std::size_t>(step.depth)]->id()
                             : step.texture ? step.texture->id()
                                            : 0;
    glBindTexture(GL_TEXTURE_2D, picture ? picture : nothing_.id());
    setBlend(*step.blend);
    glColorMask(seen, seen, seen, seen && layers_.back()->depth > 0);  // the lowest layer stays opaque

    if (seen && !step.maskDepth) {
        glDisable(GL_STENCIL_TEST);
    } else {
        const bool removes = step.stencil == Step::Stencil::removeMask;
        glEnable(GL_STENCIL_TEST);
        // The stencil holds how many masks cover a pixel. Adding one at depth 1 turns 1 into 2,
        // what it shows is drawn at depth 2, and removing it, again with depth 1, turns 2 back
        // into 1. Overlapping quads of a mask count once, as a changed pixel no longer passes the
        // test.
        glStencilFunc(GL_EQUAL, step.maskDepth + removes, 0xFF);
        glStencilOp(GL_KEEP, GL_KEEP, seen ? GL_KEEP : removes ? GL_DECR : GL_INCR);
    }
    // The same indices serve each piece, moved by the base vertex. 70000 vertices go as 65536 with
    // 98304 indices, then 4464 with 6696.
    for (std::size_t done = 0; done < step.count; done += quadsAtOnce * 4) {
        const std::size_t count = std::min(step.count - done, quadsAtOnce * 4);
        glDrawElementsBaseVertex(GL_TRIANGLES, static_cast<int>(count / 4 * 6), GL_UNSIGNED_SHORT, nullptr,
                                 static_cast<int>(step.first + done));
    }
}

const Painter::Renderer::Program& Painter::Renderer::filterProgram(const Step& step) {
    if (const auto* filter = dynamic_cast<const ColorFilter*>(step.filter)) {
        const auto& m = filter->matrix;
        // The matrix has four rows of five. The fifth column is added and goes into the offset;
        // the rest is given by rows, hence the transposing upload.
        const float factors[] = {m[0],  m[1],  m[2],  m[3],  m[5],  m[6],  m[7],  m[8],
                                 m[10], m[11], m[12], m[13], m[15], m[16], m[17], m[18]};
        glUseProgram(color_.id);
        glUniformMatrix4fv(color_.matrix, 1, true, factors);
        glUniform4f(color_.offset, m[4], m[9], m[14], m[19]);
        return color_;
    }
    const auto* filter = dynamic_cast<const DisplacementFilter*>(step.filter);
    // Without a usable map the layer is shown unchanged.
    if (!filter || !filter->map || !filter->map->id()) return plain_;
    // Read from right to left: a layer's pixel goes to the object's coordinates, then to the
    // map's, then to 0 to 1. An own x of 60 with mapX 10 and a map 100 wide gives 0.5.
    const Matrix toMap = Matrix::scaled(1.0 / filter->map->width(), 1.0 / filter->map->height()) *
                         Matrix::moved(-filter->mapX, -filter->mapY) * step.toOwn;
    const float factors[] = {static_cast<float>(toMap.a),  static_cast<float>(toMap.b),  0,
                             static_cast<float>(toMap.c),  static_cast<float>(toMap.d),  0,
                             static_cast<float>(toMap.tx), static_cast<float>(toMap.ty), 1};
    // The strength is given in the object's coordinates, but the shader shifts by pixels of the
    // layer. A shift has a direction and no place, so the translation is dropped.
    Matrix toPixels = step.toOwn.inverted();
    toPixels.tx = toPixels.ty = 0;
    const Point shift = toPixels.apply(Point{filter->strengthX, filter->strengthY});
    glUseProgram(displacement_.id);
    glUniformMatrix3fv(displacement_.toMap, 1, false, factors);
    glUniform2f(displacement_.shift, static_cast<float>(shift.x), static_cast<float>(shift.y));
    glActiveTexture(GL_TEXTURE1);
    glBindTexture(GL_TEXTURE_2D, filter->map->id());
    // draw() binds the picture to the active unit, which must be 0 again by then.
    glActiveTexture(GL_TEXTURE0);
    return displacement_;
}

// Returns four bytes a pixel, in the order of the texture's rows. merging_ stays bound afterwards;
// the next open() binds its own target.
Picture Painter::Renderer::read(const Texture& texture) {
    Picture picture{texture.width(), texture.height(), {}};
    picture.rgba.resize(static_cast<std::size_t>(picture.width) * static_cast<std::size_t>(picture.height) * 4);
    glBindFramebuffer(GL_FRAMEBUFFER, merging_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture.id(), 0);
    glReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, picture.rgba.data());
    return picture;
}

}  // namespace stage
