#include "engine/draw/batcher.h"

#include <GLES3/gl3.h>

#include <cmath>

#include "engine/core/log.h"
#include "engine/draw/camera.h"

namespace lumo {

namespace {

constexpr const char* kVertexShader = R"(#version 300 es
uniform vec3 viewX, viewY;
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in float layer;
out highp vec3 place;
out lowp vec4 tint;
void main() {
  place = vec3(uv, layer);
  tint = color;
  gl_Position = vec4(dot(viewX, vec3(position, 1.0)), dot(viewY, vec3(position, 1.0)), 0.0, 1.0);
}
)";

constexpr const char* kFragmentShader = R"(#version 300 es
precision mediump float;
precision mediump sampler2DArray;
uniform sampler2DArray pages;
in highp vec3 place;
in lowp vec4 tint;
out lowp vec4 result;
void main() {
  lowp vec4 texel = texture(pages, place);
)";

// What a material's "shader" may be, by name. Colours are premultiplied.
const std::map<std::string, const char*, std::less<>> kShaders = {
    {"sprite", "result = texel * tint;"},
    {"grayscale", "result = vec4(vec3(dot(texel.rgb, vec3(0.299, 0.587, 0.114))), texel.a) * tint;"},
    {"silhouette", "result = texel.a * tint;"},
};
constexpr const char* kMaskShader = "if (texel.a < tint.a) discard; result = vec4(0.0);";

unsigned Compile(unsigned kind, const std::string& source) {
  unsigned shader = glCreateShader(kind);
  const char* text = source.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int compiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
  if (compiled) return shader;
  char reason[1000] = {};
  glGetShaderInfoLog(shader, sizeof(reason), nullptr, reason);
  throw std::runtime_error(std::string("a shader can't be compiled: ") + reason);
}

unsigned MakeShader(const char* body) {
  unsigned program = glCreateProgram();
  for (unsigned shader : {Compile(GL_VERTEX_SHADER, kVertexShader),
                          Compile(GL_FRAGMENT_SHADER, std::string(kFragmentShader) + body + "}")}) {
    glAttachShader(program, shader);
    glDeleteShader(shader);
  }
  glLinkProgram(program);
  return program;
}

std::unique_ptr<Asset> FindMaterial(const std::string& name) {
  if (!kShaders.contains(name)) return nullptr;
  auto material = std::make_unique<Material>();
  material->shader = name;
  return material;
}

const bool isRegistered = (RegisterAssetLoader(typeid(Material), FindMaterial), true);

}  // namespace

uint32_t PackColor(const Color& color) {
  auto byte = [](float value) { return static_cast<uint32_t>(Clamp01(value) * 255 + 0.5f); };
  float alpha = Clamp01(color.a);
  return byte(color.r * alpha) | byte(color.g * alpha) << 8 | byte(color.b * alpha) << 16 | byte(alpha) << 24;
}

void DrawList::Quad(const Texture* texture, const Vec2 corners[4], const Rect& uv, const Color& tint) {
  static constexpr uint16_t kIndices[6] = {0, 1, 2, 0, 2, 3};
  const uint32_t color = PackColor(tint.WithAlpha(tint.a * alpha));
  const float right = uv.x + uv.width, top = uv.y + uv.height;
  const Vertex vertices[4] = {{corners[0], {uv.x, uv.y}, color},
                              {corners[1], {right, uv.y}, color},
                              {corners[2], {right, top}, color},
                              {corners[3], {uv.x, top}, color}};
  Triangles(texture, vertices, 4, kIndices, 6);
}

Batcher::Batcher() : white_(Texture::FromPixels(1, 1, {255, 255, 255, 255})) {
  for (auto& [name, body] : kShaders) shaders_[name] = MakeShader(body);
  maskShader_ = MakeShader(kMaskShader);
  glGenVertexArrays(1, &vertexArray_);
  glGenBuffers(1, &vertexBuffer_);
  glGenBuffers(1, &indexBuffer_);
  glBindVertexArray(vertexArray_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
  auto attribute = [](unsigned place, int count, unsigned type, bool isShare, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, isShare, sizeof(CardVertex), reinterpret_cast<const void*>(offset));
  };
  attribute(0, 2, GL_FLOAT, false, offsetof(CardVertex, position));
  attribute(1, 2, GL_FLOAT, false, offsetof(CardVertex, uv));
  attribute(2, 4, GL_UNSIGNED_BYTE, true, offsetof(CardVertex, color));
  attribute(3, 1, GL_UNSIGNED_BYTE, false, offsetof(CardVertex, layer));
}

Batcher::~Batcher() {
  for (auto& [name, shader] : shaders_) glDeleteProgram(shader);
  glDeleteProgram(maskShader_);
  glDeleteVertexArrays(1, &vertexArray_);
  glDeleteBuffers(1, &vertexBuffer_);
  glDeleteBuffers(1, &indexBuffer_);
}

void Batcher::Begin(const Camera& camera, Vec2 screen) {
  batches_.clear();
  vertices_.clear();
  indices_.clear();
  for (auto& masks : masksOfBit_) masks.clear();
  nextBit_ = 0;
  state_ = {};
  state_.shader = shaders_["sprite"];

  const float halfHeight = std::max(camera.halfHeight, 1e-4f), halfWidth = halfHeight * screen.x / screen.y;
  const Vec3 center = camera.Position(), right = camera.transform->Right(), up = camera.transform->Up();
  auto axis = [center](float view[3], Vec2 direction, float half) {
    view[0] = direction.x / half;
    view[1] = direction.y / half;
    view[2] = -Dot(direction, center) / half;
  };
  axis(viewX_, right, halfWidth);
  axis(viewY_, up, halfHeight);
  pixelsPerUnit = screen.y / (2 * halfHeight);
}

Batcher::Batch& Batcher::BatchFor(const TextureArray* array) {
  const bool goesOn = !batches_.empty() && batches_.back().state == state_ && batches_.back().array == array;
  return goesOn ? batches_.back() : batches_.emplace_back(Batch{state_, array, indices_.size(), 0});
}

void Batcher::Triangles(const Texture* texture, const Vertex* vertices, size_t vertexCount, const uint16_t* indices,
                        size_t indexCount) {
  TextureStore::Place place = TextureStore::Get()->Find(texture ? *texture : *white_);
  if (!texture) place.scale = {};
  BatchFor(place.array).indexCount += indexCount;
  const auto first = static_cast<uint32_t>(vertices_.size());
  const auto layer = static_cast<uint8_t>(place.layer);
  for (size_t i = 0; i < vertexCount; ++i) {
    const Vertex& vertex = vertices[i];
    vertices_.push_back({vertex.position, place.offset + vertex.uv * place.scale, vertex.color, layer, {}});
  }
  for (size_t i = 0; i < indexCount; ++i) indices_.push_back(first + indices[i]);
}

void Batcher::SetMaterial(const Material* material) {
  auto found = shaders_.find(material ? std::string_view(material->shader) : "sprite");
  if (found != shaders_.end()) state_.shader = found->second;
}

void Batcher::SetMask(MaskInteraction interaction, const std::vector<const SpriteMask*>& masks) {
  state_.stencil = Stencil::Off;
  state_.stencilBit = 0;
  if (masks.empty()) return;
  uint8_t bit = BitFor(masks);
  state_.stencil = interaction == MaskInteraction::InsideMask ? Stencil::Inside : Stencil::Outside;
  state_.stencilBit = bit;
}

uint8_t Batcher::BitFor(const std::vector<const SpriteMask*>& masks) {
  for (size_t i = 0; i < masksOfBit_.size(); ++i)
    if (masksOfBit_[i] == masks) return static_cast<uint8_t>(1 << i);
  const size_t index = nextBit_++ % masksOfBit_.size();
  const auto bit = static_cast<uint8_t>(1 << index);
  const State before = state_;
  state_ = {};
  state_.shader = maskShader_;
  state_.stencilBit = bit;
  if (nextBit_ == 1) state_.stencilBit = 0xff;  // what the last frame left
  if (nextBit_ == 1 || !masksOfBit_[index].empty()) {
    state_.stencil = Stencil::Erase;
    BatchFor(nullptr);
    state_.stencilBit = bit;
  }
  masksOfBit_[index] = masks;
  state_.stencil = Stencil::Write;
  DrawMasks(masks);
  state_ = before;
  return bit;
}

void Batcher::DrawMasks(const std::vector<const SpriteMask*>& masks) {
  const float groups = std::exchange(alpha, 1.0f);
  for (const SpriteMask* mask : masks) {
    const Sprite& sprite = *mask->sprite;
    const Color cutoff{0, 0, 0, std::clamp(mask->alphaCutoff, 0.004f, 1.0f)};
    DrawSprite(*this, sprite, DrawMode::Simple, sprite.Area(sprite.Size()), mask->transform->World(), cutoff);
  }
  alpha = groups;
}

void Batcher::Upload() {
  TextureStore::Get()->Upload();
  glBindVertexArray(vertexArray_);
  glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
  auto fill = [](unsigned target, const auto& data) {
    glBufferData(target, static_cast<GLsizeiptr>(data.size() * sizeof(data[0])), data.data(), GL_STREAM_DRAW);
  };
  fill(GL_ARRAY_BUFFER, vertices_);
  fill(GL_ELEMENT_ARRAY_BUFFER, indices_);
}

void Batcher::Apply(const State& state) {
  glUseProgram(state.shader);
  glUniform3fv(glGetUniformLocation(state.shader, "viewX"), 1, viewX_);
  glUniform3fv(glGetUniformLocation(state.shader, "viewY"), 1, viewY_);
  const bool writes = state.stencil == Stencil::Write;
  glColorMask(!writes, !writes, !writes, !writes);
  glStencilMask(writes || state.stencil == Stencil::Erase ? state.stencilBit : 0);
  if (state.stencil == Stencil::Off) {
    glDisable(GL_STENCIL_TEST);
  } else {
    glEnable(GL_STENCIL_TEST);
    glStencilFunc(writes                             ? GL_ALWAYS
                  : state.stencil == Stencil::Inside ? GL_EQUAL
                                                     : GL_NOTEQUAL,
                  state.stencilBit, state.stencilBit);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  }
}

void Batcher::End() {
  Upload();
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  for (const Batch& batch : batches_) {
    Apply(batch.state);
    if (batch.state.stencil == Stencil::Erase) {
      glClear(GL_STENCIL_BUFFER_BIT);
      continue;
    }
    glBindTexture(GL_TEXTURE_2D_ARRAY, batch.array->Id());
    glDrawElements(GL_TRIANGLES, static_cast<int>(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(batch.firstIndex * sizeof(uint32_t)));
    ++drawCalls;
  }
  glColorMask(true, true, true, true);
  glStencilMask(0xff);
}

}  // namespace lumo
