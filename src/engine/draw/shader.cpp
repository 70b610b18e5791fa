/*
 * Builds programs for the graphics card from fragment sources and one shared vertex shader, and
 * sets their values. A source passes line by line through TakeDeclaration, which gathers its
 * uniforms; then it is compiled and linked, and the locations are looked up. Use has to come
 * before the Set of a value or picture, since these write to the program in use. Shaders holds two
 * built-in programs and compiles those of the content by name, either when Find asks for them or
 * one at a time through CompileNext.
 */
#include "engine/draw/shader.h"

#include <GLES3/gl3.h>

#include <cstdio>
#include <sstream>

#include "engine/core/log.h"
#include "engine/draw/texture_store.h"
#include "engine/window/display.h"

namespace lumo {

namespace {

// viewX and viewY turn a place in the world into 0 to 1 across the view, which becomes the card's
// -1 to 1 at the end; flip turns the height over. `corner` goes out twice: as a place on a page
// for the built-in shaders, and as uv with y turned for those of the content.
constexpr const char* kVertexShader = R"(#version 300 es
uniform vec3 viewX, viewY;
uniform float flip;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 corner;
layout(location = 2) in vec4 color;
out highp vec3 onPage;
out highp vec2 uv, world, inView;
out lowp vec4 tint;
void main() {
  onPage = vec3(corner, 0.0);
  uv = vec2(corner.x, 1.0 - corner.y);
  world = position;
  tint = color;
  inView = vec2(dot(viewX, vec3(position, 1.0)), dot(viewY, vec3(position, 1.0)));
  gl_Position = vec4((inView * 2.0 - 1.0) * vec2(1.0, flip), 0.0, 1.0);
}
)";

// Pictures without a material carry their places on the pages in their corners, so that many are one draw call.
constexpr const char* kOnPages = R"(#version 300 es
precision mediump float;
uniform mediump sampler2DArray pages;
in highp vec3 onPage;
in lowp vec4 tint;
out lowp vec4 result;
)";
constexpr const char* kPlain = "void main() { result = texture(pages, onPage) * tint; }";
constexpr const char* kMask = "void main() { if (texture(pages, onPage).a < tint.a) discard; result = vec4(0.0); }";

// What stands before every shader of the content; docs/engine/drawing.md tells of it.
constexpr const char* kPrelude = R"(#version 300 es
precision highp float;
struct Picture { mediump sampler2DArray pages; vec4 place; vec2 size; };
uniform Picture _MainTex;
uniform vec4 _Color = vec4(1.0);
in highp vec2 uv, world, inView;
in lowp vec4 tint;
out lowp vec4 result;
vec3 OnPage(Picture picture, vec2 at) { return vec3(picture.place.xy + at * picture.place.zw, 0.0); }
vec4 Read(Picture picture, vec2 at) { return texture(picture.pages, OnPage(picture, clamp(at, 0.0, 1.0))); }
vec4 ReadOrClear(Picture picture, vec2 at) {
  vec2 inside = clamp(at, 0.0, 1.0);
  return textureLod(picture.pages, OnPage(picture, inside), 0.0) * float(inside == at);
}
vec4 ReadRepeated(Picture picture, vec2 at) {
  vec2 unbroken = at * picture.place.zw;
  return textureGrad(picture.pages, OnPage(picture, fract(at)), dFdx(unbroken), dFdy(unbroken));
}
vec4 Gray(vec4 color) { return vec4(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.a); }
vec4 Over(vec4 front, vec4 back) { return front + back * (1.0 - front.a); }
vec4 Shade();
void main() { result = Shade(); }
#line 1
)";

// Drivers tell the line as "0:12(3): error" or "ERROR: 0:12: ".
[[noreturn]] void Fail(const std::string& file, std::string reason) {
  // Keeps the first line of the notes and puts the file in place of the source number: "0:12(3):
  // error" in fire.glsl becomes "fire.glsl:12(3): error".
  reason = reason.substr(0, reason.find('\n'));
  const size_t place = reason.find("0:");
  throw DataError(place == std::string::npos ? file + ": " + reason : file + reason.substr(place + 1));
}

void Attach(unsigned program, unsigned kind, const std::string& source, const std::string& file) {
  const unsigned shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  glAttachShader(program, shader);
  glDeleteShader(shader);  // once it is detached
  int compiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  if (compiled) return;
  char reason[1000] = {};
  glGetShaderInfoLog(shader, sizeof(reason), nullptr, reason);
  // Fail throws, so Link doesn't get to delete the program. The attached shaders go with it, as
  // they are marked for deletion.
  glDeleteProgram(program);
  Fail(file, reason);
}

// The compiler and its notes on a program take ten megabytes.
void ReleaseCompiler(unsigned program) {
  // Room for the vertex and the fragment shader that Link attaches. Detaching frees them, since
  // Attach has marked them for deletion.
  std::array<unsigned, 2> shaders{};
  glGetAttachedShaders(program, shaders.size(), nullptr, shaders.data());
  for (unsigned shader : shaders) glDetachShader(program, shader);
  glReleaseShaderCompiler();
}

unsigned Link(const std::string& fragments, const std::string& file) {
  const unsigned program = glCreateProgram();
  Attach(program, GL_VERTEX_SHADER, kVertexShader, file);
  Attach(program, GL_FRAGMENT_SHADER, fragments, file);
  glLinkProgram(program);
  int linked = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &linked);
  ReleaseCompiler(program);
  if (linked) return program;
  char reason[1000] = {};
  glGetProgramInfoLog(program, sizeof(reason), nullptr, reason);
  glDeleteProgram(program);
  Fail(file, reason);
}

// "0.5", "vec4(1.0)" or "vec2(0, 1)".
Vec4 ReadNumbers(std::string text) {
  // Without a bracket, npos + 1 is 0 and nothing is erased. A single number fills all four places,
  // so "vec4(1.0)" gives 1, 1, 1, 1, but "vec2(0, 1)" gives 0, 1, 0, 0.
  text.erase(0, text.find('(') + 1);
  std::ranges::replace(text, ',', ' ');
  std::istringstream words(text);
  Vec4 numbers{};
  words >> numbers[0];
  numbers.fill(numbers[0]);
  float next = 0;
  for (size_t i = 1; i < numbers.size() && words >> next; ++i) numbers[i] = next;
  return numbers;
}

}  // namespace

Shader::Shader(const std::string& source, const std::string& file) {
  std::istringstream lines(source);
  std::string forCard;
  for (std::string line; std::getline(lines, line);) {
    isClearWithPicture |= line == "#pragma clear_with_picture";
    // One line in, one line out: otherwise the line numbers in the compiler's messages wouldn't
    // fit the file.
    forCard += TakeDeclaration(line) + '\n';
  }
  program_ = Link(forCard, file);
  FindLocations();
}

Shader::~Shader() {
  if (Display::Get()) glDeleteProgram(program_);
}

// The card's language has no "uniform float size = 1.0": the value is kept here and taken out of the line.
std::string Shader::TakeDeclaration(const std::string& line) {
  static const std::map<std::string, int> kSizes = {
      {"float", 1}, {"vec2", 2}, {"vec3", 3}, {"vec4", 4}, {"Picture", 0}};
  char type[16] = {}, name[64] = {}, next = 0;
  if (std::sscanf(line.c_str(), " uniform %15s %63[A-Za-z0-9_] %c", type, name, &next) != 3) return line;
  const auto size = kSizes.find(type);
  // Other types, and a precision in the place of the type, go to the card as written and don't
  // appear in `values`.
  if (size == kSizes.end()) return line;
  // An array or a second name leaves '[' or ',' here. The #error makes the compiler fail at just
  // this line, so the message names it.
  if (next != ';' && next != '=') return "#error one plain value a line";
  if (size->second == 0) {
    pictures.push_back({.name = name});
  } else {
    values.push_back({name, size->second, next == '=' ? ReadNumbers(line.substr(line.find('=') + 1)) : Vec4{}});
  }
  return std::string("uniform ") + type + ' ' + name + ';';
}

void Shader::FindLocations() {
  // A uniform that the compiler has dropped as unused gives -1, which the glUniform calls ignore.
  auto find = [this](const std::string& name) { return glGetUniformLocation(program_, name.c_str()); };
  viewX_ = find("viewX");
  viewY_ = find("viewY");
  flip_ = find("flip");
  for (Value& value : values) value.location = find(value.name);
  // glUniform1i writes to the program in use. Each picture gets a texture unit of its own here,
  // while its place and size wait for PictureValue::Set.
  glUseProgram(program_);
  int unit = 0;
  for (PictureValue& picture : pictures) {
    picture.unit = unit++;
    glUniform1i(find(picture.name + ".pages"), picture.unit);
    picture.place = find(picture.name + ".place");
    picture.size = find(picture.name + ".size");
  }
  glUseProgram(0);
}

void Shader::Use(const Affine& eye, const Rect& projection, bool isUpsideDown) const {
  glUseProgram(program_);
  // Computes (direction · (point - origin) - start) / length, split into two factors and a
  // constant for the vertex shader. With the origin at x = 10, the axis (1, 0), a start of -8 and
  // a length of 16, x = 14 gives (14 - 10 + 8) / 16 = 0.75.
  auto axis = [&](int location, Vec2 direction, float start, float length) {
    glUniform3f(location, direction.x / length, direction.y / length, -(Dot(direction, eye.origin) + start) / length);
  };
  axis(viewX_, eye.axisX, projection.x, projection.width);
  axis(viewY_, eye.axisY, projection.y, projection.height);
  glUniform1f(flip_, isUpsideDown ? -1 : 1);
}

void Shader::Value::Set(const Vec4& value) const {
  static constexpr std::array kSetters = {glUniform1fv, glUniform2fv, glUniform3fv, glUniform4fv};
  // Sizes run from 1 to 4 here, since a Picture, with 0 in the table, goes into `pictures`
  // instead.
  kSetters[static_cast<size_t>(size - 1)](location, 1, value.data());
}

void Shader::PictureValue::Set(const Texture& texture) const {
  const TextureStore::Place found = TextureStore::Get()->Find(texture);
  glActiveTexture(GL_TEXTURE0 + static_cast<unsigned>(unit));
  glBindTexture(GL_TEXTURE_2D_ARRAY, found.array->Id());
  glActiveTexture(GL_TEXTURE0);
  // Starts at the far end with a negative height: for an offset of 0.25 and a scale of 0.5, y = 0
  // reads at 0.75 and y = 1 at 0.25.
  glUniform4f(place, found.offset.x, found.offset.y + found.scale.y, found.scale.x, -found.scale.y);  // y up
  glUniform2f(size, static_cast<float>(texture.width), static_cast<float>(texture.height));
}

Shaders::Shaders()
    : plain(std::string(kOnPages) + kPlain, "the plain shader"),
      mask(std::string(kOnPages) + kMask, "the masks' shader") {}

const Shader* Shaders::Find(const std::string& name) {
  // The entry exists before the compiler runs, so a shader that failed stays there as null and
  // isn't read again.
  auto [entry, isNew] = byName_.try_emplace(name);
  if (!isNew) return entry->second.get();
  try {
    // The prelude ends by setting the line number to 1, so that errors count in the lines of the
    // content's own file.
    entry->second = std::make_unique<Shader>(kPrelude + Assets::ReadFile(FileOf(name)), FileOf(name));
  } catch (const DataError& problem) {
    Log::Error(problem.what());
  }
  return entry->second.get();
}

void Shaders::Expect(const std::string& name) {
  // A name that was tried before, even in vain, isn't waited for.
  if (!byName_.contains(name)) expected_.insert(name);
}

const std::string* Shaders::CompileNext() {
  if (expected_.empty()) return nullptr;
  // Taken out before compiling, so a broken shader can't hold up HasCompiledAll. Null therefore
  // means that nothing was waiting or that this one failed. The name returned is the key in the
  // map, which stays in place when others are added.
  const std::string name = expected_.extract(expected_.begin()).value();
  return Find(name) ? &byName_.find(name)->first : nullptr;
}

}  // namespace lumo
