/*
 * Implements the Graphics device on OpenGL ES 3. GlGraphics does the rendering: it uploads the
 * geometry of a DrawList once, then runs the passes in order, and each call takes its shader,
 * texture and uniforms from its Paint. Window and Offscreen supply the context and the place where
 * the image ends up, and call Begin() when that context is current. Render targets hold their top
 * row first but the screen its bottom row, so projection, scissor and copies depend on the target.
 */
#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>
#include <SDL.h>

#include <bit>
#include <cstddef>
#include <unordered_map>
#include <utility>

#include "engine/base/error.h"
#include "engine/draw/graphics.h"

namespace Engine {
namespace {

// Shared by all programs. The locations 0 to 2 must match the attributes set up in Begin().
// Vertices arrive in world space, so `world` is simply the position.
constexpr char vertexShader[] = R"(#version 300 es
uniform mat4 projection;
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 textureUv;
layout(location = 2) in vec4 tint;
out vec2 uv;
out vec4 color;
out vec3 world;
void main() {
  uv = textureUv;
  color = tint;
  world = position;
  gl_Position = projection * vec4(position, 1.0);
})";
// GLSL ES wants the version directive at the very start of the source, so the literal has no line
// break before it.
constexpr char fragmentStart[] = R"(#version 300 es
precision highp float;
in vec2 uv;
in vec4 color;
in vec3 world;
uniform sampler2D image;
out vec4 pixel;
)";
constexpr char plainFragment[] = "void main() { pixel = texture(image, uv) * color; }";

struct Program {
  GLint projection = -1;
  // The sampler `image` is listed here too. As long as no value is set for it, it keeps GL's
  // initial value 0, the texture unit that Draw() uses for the paint's texture.
  std::vector<std::pair<std::string, GLint>> variables;  // active uniforms with their locations
};

// Returns a shader that the caller must delete. On failure it is deleted here, and the driver's
// message, cut to 1023 characters, goes into the exception.
GLuint Compile(GLenum kind, const std::string& source) {
  const GLuint shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  GLint isGood = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isGood);
  if (!isGood) {
    char words[1024] = "";
    glGetShaderInfoLog(shader, sizeof words, nullptr, words);
    glDeleteShader(shader);
    throw ContentError(std::string("a shader does not compile: ") + words);
  }
  return shader;
}

class GlGraphics : public Graphics {
 public:
  uint32_t CreateTexture(int width, int height, Texture::Kind kind, const void* pixels) override {
    GLuint id = 0;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    const bool isGlyphs = kind == Texture::Kind::Glyphs;
    // Rows are tightly packed. With GL's default alignment of 4, a glyph row of 5 bytes would be
    // read as 8.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Allocates all mip levels in one call: if they are added one by one, the driver allocates the first twice.
    glTexStorage2D(GL_TEXTURE_2D, kind == Texture::Kind::Small ? 3 : 1, isGlyphs ? GL_R8 : GL_RGBA8, width, height);
    // Captures by reference: the loop below changes width, height and pixels, and fill() must see
    // the values of the current level.
    const auto fill = [&](int level) {
      glTexSubImage2D(GL_TEXTURE_2D, level, 0, 0, width, height, isGlyphs ? GL_RED : GL_RGBA, GL_UNSIGNED_BYTE, pixels);
    };
    // Without pixels, as for a render target, the storage stays undefined until something is drawn
    // or copied into it.
    if (pixels) fill(0);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    if (isGlyphs) {
      // The single channel is read as red, green, blue and alpha alike, which is white
      // premultiplied by the glyph's alpha. The shaders need no special case for text.
      for (const GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A}) {
        glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
      }
    }
    if (kind == Texture::Kind::Small) {
      glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
      Bitmap copy;
      // Further levels would mix neighboring images of an atlas page. glGenerateMipmap is many times slower with software rendering.
      for (int level = 1; level <= 2; ++level) {
        // Each level is made from the one before: 64 x 32 gives 32 x 16, then 16 x 8. `pixels`
        // points into `copy` from the first round on, so `copy` must live outside the loop.
        copy = Halved(width, height, pixels);
        width /= 2, height /= 2, pixels = copy.pixels.data();
        fill(level);
      }
    }
    return id;
  }

  void UpdateTexture(const Texture& texture, int x, int y, int width, int height, const void* pixels) override {
    glBindTexture(GL_TEXTURE_2D, texture.id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    // Writes level 0 only; the reduced levels of a Small texture would keep the old image.
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, texture.kind == Texture::Kind::Glyphs ? GL_RED : GL_RGBA,
                    GL_UNSIGNED_BYTE, pixels);
  }

  void DestroyTexture(uint32_t id) override {
    // The framebuffer must go with its texture: GL may give the same id to a later texture, and
    // FramebufferOf() would then return the stale entry.
    if (const auto target = targets.extract(id)) glDeleteFramebuffers(1, &target.mapped());
    glDeleteTextures(1, &id);
  }

  uint32_t CreateShader(const std::string& fragment) override {
    const GLuint id = glCreateProgram();
    const GLuint parts[] = {Compile(GL_VERTEX_SHADER, vertexShader), Compile(GL_FRAGMENT_SHADER, fragmentStart + fragment)};
    for (const GLuint part : parts) {
      glAttachShader(id, part);
      // Only marks the shader for deletion: it lives on while it is attached, and is freed with
      // the program.
      glDeleteShader(part);
    }
    glLinkProgram(id);
    GLint count = 0;
    glGetProgramiv(id, GL_LINK_STATUS, &count);
    if (!count) throw ContentError("can't link a fragment shader with the vertex shader");
    // Locations are looked up once here, so that drawing needs no name queries to the driver.
    Program program{glGetUniformLocation(id, "projection"), {}};
    glGetProgramiv(id, GL_ACTIVE_UNIFORMS, &count);
    for (GLint i = 0; i < count; ++i) {
      // A uniform's name must fit into 63 characters, or it is cut and no longer matches its
      // property.
      char name[64] = "";
      GLint size = 0;
      GLenum type = 0;
      glGetActiveUniform(id, static_cast<GLuint>(i), sizeof name, nullptr, &size, &type, name);
      program.variables.emplace_back(name, glGetUniformLocation(id, name));
    }
    programs[id] = std::move(program);
    return id;
  }

  void DestroyShader(uint32_t id) override {
    programs.erase(id);
    glDeleteProgram(id);
  }

  void Draw(const DrawList& list) override {
    hasDrawn = true;
    Upload(list);
    // The order matters: a pass can sample or copy what an earlier one has rendered.
    for (const auto& pass : list.passes) {
      BeginPass(pass);
      for (uint32_t i = 0; i < pass.callCount; ++i) Draw(pass, list.calls[pass.firstCall + i]);
    }
  }

  Bitmap ReadScreen() override {
    Bitmap bottomUp(width, height), bitmap(width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, screen);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, bottomUp.pixels.data());
    // GL returns the bottom row first. With a height of 750, row 0 of the result comes from row
    // 749.
    for (int y = 0; y < height; ++y) std::copy_n(bottomUp.At(0, height - 1 - y), 4 * width, bitmap.At(0, y));
    for (size_t i = 3; i < bitmap.pixels.size(); i += 4) bitmap.pixels[i] = 255;  // a screen is never transparent
    return bitmap;
  }

 protected:
  // Called by the derived class once its GL context is current.
  void Begin() {
    plain = CreateShader(plainFragment);
    // Bound for paints without a texture. Multiplying by white leaves the vertex color unchanged,
    // so the same shader serves both cases.
    const uint8_t pixel[] = {255, 255, 255, 255};
    white = CreateTexture(1, 1, Texture::Kind::Image, pixel);
    glGenVertexArrays(1, &layout);
    glGenBuffers(2, buffers);
    // Stays bound for good. It records the attributes and the index buffer, so Upload() and Draw()
    // need not set them again.
    glBindVertexArray(layout);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    const auto attribute = [](GLuint place, GLint count, GLenum type, bool isNormalized, size_t offset) {
      glEnableVertexAttribArray(place);
      glVertexAttribPointer(place, count, type, isNormalized, sizeof(Vertex), reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, false, offsetof(Vertex, position));
    attribute(1, 2, GL_FLOAT, false, offsetof(Vertex, uv));
    // Normalized: bytes from 0 to 255 reach the shader as 0 to 1.
    attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(Vertex, color));
    glEnable(GL_BLEND);
    // Blending for premultiplied alpha: the source is added as it is, and the background is
    // weakened by the source's alpha. A red of 0.5 with alpha 0 over 0.25 gives 0.75, which is the
    // additive case.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  }

  // Stays 0, the window's own framebuffer, unless the derived class creates another, as Offscreen
  // does.
  GLuint screen = 0;  // framebuffer of the screen
  bool hasDrawn = false;  // since the last Present()

 private:
  void Upload(const DrawList& list) {
    // The vertex array doesn't record this binding, unlike that of the index buffer, so it is made
    // again here.
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.vertices.size() * sizeof(Vertex)), list.vertices.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(list.indices.size() * sizeof(uint32_t)), list.indices.data(),
                 GL_STREAM_DRAW);
  }

  // Binds and prepares the target. A pass with `copied` must have a target, since the screen can't
  // be the destination of Copy().
  void BeginPass(const DrawList::Pass& pass) {
    glBindFramebuffer(GL_FRAMEBUFFER, pass.target ? FramebufferOf(*pass.target) : screen);
    pass.target ? glViewport(0, 0, pass.target->width, pass.target->height) : glViewport(0, 0, width, height);
    // The scissor also limits glClear() and glBlitFramebuffer(), so the clip of the last call
    // would otherwise cut off the copy and the clearing.
    glDisable(GL_SCISSOR_TEST);
    if (pass.copied) Copy(*pass.copied, *pass.target);
    if (pass.clear) {
      const Color& color = *pass.clear;
      // Targets hold premultiplied colors, so the clear color is converted as well.
      glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
      glClear(GL_COLOR_BUFFER_BIT);
    }
    glEnable(GL_SCISSOR_TEST);
    shaderInUse = 0;  // makes Draw() set the new projection for each shader
  }

  void Copy(const Texture* from, const Texture& to) {
    // Both framebuffers are looked up before binding, because FramebufferOf() binds one that it
    // has to create. Afterwards the target remains bound for drawing, as BeginPass() needs.
    const GLuint target = FramebufferOf(to), source = from ? FramebufferOf(*from) : screen;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, source);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target);
    // For a screen of 1334 x 750 the source runs from (0, 750) to (1334, 0), so its top row lands
    // in row 0 of the target. Between two textures nothing is flipped.
    const int top = from ? 0 : height, right = from ? from->width : width, bottom = from ? from->height : 0;  // flipped, see Draw()
    glBlitFramebuffer(0, top, right, bottom, 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT, GL_LINEAR);
  }

  void Draw(const DrawList::Pass& pass, const DrawList::Call& call) {
    const int targetWidth = pass.target ? pass.target->width : width, targetHeight = pass.target ? pass.target->height : height;
    // Also cuts the default, practically unlimited clip down to the target.
    const PixelRect clip = call.paint.clip.Within({0, 0, targetWidth, targetHeight});
    if (clip.width == 0 || clip.height == 0) return;
    // Textures are stored from the top row down, the screen from the bottom row up.
    glScissor(clip.x, pass.target ? clip.y : height - clip.y - clip.height, clip.width, clip.height);

    const Material* material = call.paint.material;
    const GLuint shader = material && material->shader ? material->shader->id : plain;
    const Program& program = programs.at(shader);
    // Uniforms belong to a program, so the projection is set when the shader changes, and again in
    // each pass because BeginPass() resets shaderInUse.
    if (std::exchange(shaderInUse, shader) != shader) {
      glUseProgram(shader);
      Projection projection = pass.projection;
      if (pass.target) {
        // Elements 1, 5, 9 and 13 form the row that yields y. Negating it turns the image upside
        // down, so that the top row is stored first. This reverses the winding of triangles, which
        // is harmless while face culling is off.
        for (size_t i = 1; i < 16; i += 4) projection[i] = -projection[i];
      }
      glUniformMatrix4fv(program.projection, 1, false, projection.data());
    }
    // SetVariables() may have left another unit active, and binding there would miss `image`.
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, call.paint.texture ? call.paint.texture->id : white);
    // A shader other than `plain` can only come from the material, so the material isn't null
    // here.
    if (shader != plain) SetVariables(program, *material, call.paint.overrides);
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(call.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(call.firstIndex * sizeof(uint32_t)));
  }

  // Looks up each active uniform in the overrides, then the material, then the shader's defaults.
  // A uniform found in none of them keeps the value last set in this program, even by another
  // material.
  static void SetVariables(const Program& program, const Material& material, const Properties* overrides) {
    GLint unit = 0;
    for (const auto& [name, place] : program.variables) {
      const Properties::Value* value = overrides ? overrides->Find(name) : nullptr;
      if (!value) value = material.properties.Find(name);
      if (!value) value = material.shader->defaults.Find(name);
      if (!value) continue;
      if (auto* number = std::get_if<float>(value)) {
        glUniform1f(place, *number);
      } else if (auto* color = std::get_if<Color>(value)) {
        glUniform4f(place, color->r, color->g, color->b, color->a);
      } else if (auto* m = std::get_if<Matrix>(value)) {
        // The matrix has no fourth row, so 0, 0, 0, 1 is filled in, column by column.
        const float columns[] = {m->x.x, m->x.y, m->x.z, 0, m->y.x, m->y.y, m->y.z, 0,
                                 m->z.x, m->z.y, m->z.z, 0, m->origin.x, m->origin.y, m->origin.z, 1};
        glUniformMatrix4fv(place, 1, false, columns);
      } else if (auto& texture = std::get<std::shared_ptr<Texture>>(*value)) {
        // Counts from unit 1, since unit 0 holds `image`. A null texture fails the condition above
        // and leaves the sampler as it was.
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(++unit));
        glBindTexture(GL_TEXTURE_2D, texture->id);
        glUniform1i(place, unit);
      }
    }
  }

  // Creates the framebuffer at first use: operator[] inserts 0 for an unknown id. A new one is
  // left bound, so callers bind what they need afterwards.
  GLuint FramebufferOf(const Texture& target) {
    GLuint& framebuffer = targets[target.id];
    if (!framebuffer) {
      glGenFramebuffers(1, &framebuffer);
      glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
      glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, target.id, 0);
    }
    return framebuffer;
  }

  std::unordered_map<GLuint, Program> programs;
  std::unordered_map<GLuint, GLuint> targets;  // framebuffers by the id of their render target
  // buffers[0] holds vertices, buffers[1] indices.
  GLuint shaderInUse = 0, plain = 0, white = 0, layout = 0, buffers[2] = {};
};

class Window : public GlGraphics {
 public:
  Window(const char* title, int firstWidth, int firstHeight) {
    SDL_SetHint(SDL_HINT_APP_NAME, title);  // shown by the volume control of the desktop
    // With software rendering, GLX presents a frame 3 ms sooner than EGL. But some drivers support OpenGL ES only with EGL.
    if (!Open(title, firstWidth, firstHeight)) {
      // Kept now, because Close() and the second attempt can overwrite SDL's error text.
      const std::string failure = SDL_GetError();
      Close();
      SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
      SDL_SetHint(SDL_HINT_OPENGL_ES_DRIVER, "1");
      if (!Open(title, firstWidth, firstHeight)) throw std::runtime_error("the window can't be opened: " + failure);
    }
    SDL_GL_SetSwapInterval(1);
    // The real size can differ from the requested one, as Open() may shrink the window.
    SDL_GL_GetDrawableSize(window, &width, &height);
    Begin();
  }
  ~Window() override { Close(); }
  void Present() override {
    // After a swap the content of the back buffer is undefined, so swapping again without drawing
    // could show an old frame.
    if (std::exchange(hasDrawn, false)) SDL_GL_SwapWindow(window);
  }
  // Only asks for the new size; width and height are not changed here.
  void Resize(int newWidth, int newHeight) override { SDL_SetWindowSize(window, newWidth, newHeight); }

 private:
  static constexpr int titleBar = 40;  // estimated height; the real one is unknown until the window exists
  bool Open(const char* title, int firstWidth, int firstHeight) {
    const bool hasDisplay = getenv("DISPLAY") || getenv("WAYLAND_DISPLAY");
    // SDL's "offscreen" driver would start successfully but show nothing, so it counts as having
    // no display.
    if (!hasDisplay || SDL_InitSubSystem(SDL_INIT_VIDEO) || SDL_GetCurrentVideoDriver() == std::string("offscreen")) {
      throw std::runtime_error("there is no display to open a window on; ./run --drive FILE plays a script without one");
    }
    // Fits the window, including its title bar, into the desktop.
    if (SDL_Rect desktop; SDL_GetDisplayUsableBounds(0, &desktop) == 0) {
      // The 1 prevents enlarging, and one factor keeps the proportions. A window of 1334 x 750 on
      // a desktop of 1280 x 700 gets min(1, 0.96, 660 / 750) = 0.88.
      const float part = std::min({1.0f, float(desktop.w) / float(firstWidth), float(desktop.h - titleBar) / float(firstHeight)});
      firstWidth = ToInt(float(firstWidth) * part), firstHeight = ToInt(float(firstHeight) * part);
    }
    // SDL reads these attributes when it creates the window and context, so they must be set
    // first.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, firstWidth, firstHeight,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);  // no high-DPI mode: mouse positions are in pixels
    if (window) context = SDL_GL_CreateContext(window);
    return context;
  }
  // Also cleans up after an Open() that failed halfway. Shutting down the video subsystem lets the
  // second attempt start afresh with the new hints.
  void Close() {
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
};

// Renders into a framebuffer of its own, without any window or EGL surface. Present() is inherited
// and does nothing; the image is fetched with ReadScreen().
class Offscreen : public GlGraphics {
 public:
  Offscreen(int firstWidth, int firstHeight) {
    // An extension function has to be looked up at run time. If it is missing, the display stays
    // EGL_NO_DISPLAY, eglMakeCurrent() fails, and the constructor throws.
    const auto getDisplay = std::bit_cast<PFNEGLGETPLATFORMDISPLAYEXTPROC>(eglGetProcAddress("eglGetPlatformDisplayEXT"));
    display = getDisplay ? getDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr) : EGL_NO_DISPLAY;
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
    if (eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API)) {
      context = eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, version);
    }
    if (!eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) {
      throw std::runtime_error("drawing without a display needs Mesa's software renderer (libegl-mesa0, libgl1-mesa-dri)");
    }
    Begin();
    glGenFramebuffers(1, &screen);
    glGenRenderbuffers(1, &pixels);
    // Allocates the storage, so `pixels` must have its name by now. Binding it there also creates
    // the renderbuffer object, which has to exist before it is attached below.
    Resize(firstWidth, firstHeight);
    glBindFramebuffer(GL_FRAMEBUFFER, screen);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, pixels);
  }
  ~Offscreen() override {
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display, context);  // the display stays open: it is shared, and slow to open again
  }
  void Resize(int newWidth, int newHeight) override {
    Graphics::Resize(newWidth, newHeight);
    glBindRenderbuffer(GL_RENDERBUFFER, pixels);
    // Replaces the storage and loses the old image. The renderbuffer stays attached to the
    // framebuffer.
    glRenderbufferStorage(GL_RENDERBUFFER, GL_RGBA8, width, height);
  }

 private:
  EGLDisplay display = EGL_NO_DISPLAY;
  EGLContext context = EGL_NO_CONTEXT;
  GLuint pixels = 0;
};

}  // namespace

std::unique_ptr<Graphics> OpenWindow(const char* title, int width, int height) {
  return std::make_unique<Window>(title, width, height);
}
std::unique_ptr<Graphics> OpenOffscreen(int width, int height) { return std::make_unique<Offscreen>(width, height); }

}  // namespace Engine
