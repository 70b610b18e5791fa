#include "bench/painting.h"

#include <chrono>

#include "engine/draw/command_list.h"
#include "engine/engine.h"
#include "engine/player/looking.h"

namespace lumo {

namespace {

constexpr float kBrushRadius = 1.5f, kSpacing = 0.1f * kBrushRadius;

class Easel : public Component {
 public:
  void OnWake() override {
    const Rect view = Camera::Main()->View();
    const Ref<RenderTexture> sheet = RenderTexture::Create(this, 2048, 1152);
    sheet->Fill(Color::White);
    object->Add<SpriteRenderer>()->sprite = Sprite::Create(sheet, {0, 0, 2048, 1152}, {0.5f, 0.5f}, 2048 / view.width);
    const Ref<Camera> camera = object->Add<Camera>();
    camera->target = sheet;
    camera->clears = false;
    camera->cullingMask = 0;
    camera->Attach(stroke_);
    const float r = kBrushRadius;
    quad_->vertices = {{-r, -r}, {r, -r}, {-r, r}, {r, r}};
    quad_->triangles = {0, 2, 1, 2, 3, 1};
    quad_->uv = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
    brush_->SetMainTexture(Assets::Find<Sprite>("apple")->texture);  // a picture costs more than a plain disc
  }

  void PaintTo(Vec2 finger) {
    std::vector<Affine> poses;
    std::vector<Color> colors;
    while (Distance(last_, finger) > kSpacing) {
      last_ += (finger - last_).Normalized() * kSpacing;
      poses.push_back(StampAt(last_, Random::Range(0.0f, 360.0f)));
      colors.push_back(Color::FromHsv(Random::Range(0.0f, 1.0f), 0.9f, 1));
    }
    stroke_.Clear();
    stroke_.DrawStamps(quad_, poses, brush_, colors);
  }

 private:
  CommandList stroke_;
  Ref<Mesh> quad_ = Mesh::Create();
  Ref<Material> brush_ = Material::Create("sprite");
  Vec2 last_;
};

}  // namespace

double FramesASecondWhilePainting() {
  Player player(WithDrawing(1280, 720));
  SceneObject::Create("Camera")->Add<Camera>()->object->tag = "MainCamera";
  const Ref<Easel> easel = SceneObject::Create("Easel")->Add<Easel>();
  auto scribble = [&](int frames) {
    for (int frame = 0; frame < frames; ++frame) {  // across the screen twice a second
      const auto now = static_cast<float>(Time::Now());
      easel->PaintTo({11 * std::sin(2 * kPi * now), 6 * std::sin(5 * now)});
      player.Step();
    }
  };
  constexpr int kFrames = 240;
  scribble(10);
  const auto start = std::chrono::steady_clock::now();
  scribble(kFrames);
  return kFrames / std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

}  // namespace lumo
