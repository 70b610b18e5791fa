#include "puzzles/colouring/free_brushes.h"

#include "puzzles/scene/touch_input.h"

namespace lumo::Puzzles {

REGISTER_TYPE(Puzzle_ClearGrey)
REGISTER_TYPE(Puzzle_ColorPainting)
REGISTER_TYPE(GetRundomColor)
REGISTER_TYPE(PuzzleShowcase)

void Puzzle_ClearGrey::Activate() {
  _renderTexture = RenderTexture::Create(this, Screen::Width(), Screen::Height());
  Ref<Material> material = Material::For(*currentObject, Assets::Find<Material>("puzzle_rubbed"));
  material->textures["_MaskTex"] = _renderTexture;
  material->numbers["_MaskOverView"] = 1;
  currentObject->SetMaterial(material);
}

void Puzzle_ClearGrey::OnUpdate() {
  if (IsPlaying()) Stamp(_renderTexture, Camera::Main()->View(), _stroke.Advance(), brushSize);
}

void Puzzle_ClearGrey::Deactivate() {
  _stroke.End();
  if (_renderTexture) _renderTexture->Destroy();
}

// ---- painting

void Puzzle_ColorPainting::Activate() {
  currentObject->SetOutlineActive(true);
  for (Layer& layer : currentObject->arrayLayers) {
    if (!layer.collider) continue;
    Ref<RenderTexture>& paint = _textures[layer.index];
    if (!paint) paint = RenderTexture::Create(this, Screen::Width(), Screen::Height());
    layer.renderer->material = Assets::Find<Material>("puzzle_painted");
    layer.renderer->OwnMaterial()->textures["_MaskTex"] = paint;
  }
}

void Puzzle_ColorPainting::OnUpdate() {
  if (!IsPlaying()) return;
  std::vector<Vec2> points = _stroke.Advance();
  if (CrossPlatformInputRoreDiziro::InputClick) BeginStroke(points.at(0));
  if (_target) Stamp(_target, Camera::Main()->View(), points, brushSize, _paintColor);
}

// One that begins beside the item goes on with the part and the colour of the last.
void Puzzle_ColorPainting::BeginStroke(Vec2 at) {
  const Layer* part = currentObject->LayerNear(at);
  if (!part) return;
  _target = _textures.at(part->index);
  _paintColor = {Random::Range(0.2f, 0.8f), Random::Range(0.5f, 0.8f), Random::Range(0.3f, 0.8f), 1};
}

void Puzzle_ColorPainting::Deactivate() {
  _stroke.End();
  for (auto& [slot, paint] : std::exchange(_textures, {})) paint->Destroy();
}

// ---- their scene

void GetRundomColor::UpdateColor() {
  const float hue = Random::Range(0.5f, 1.0f), saturation = Random::Value(), value = Random::Value();
  paintingSystem->SetColor(Color::FromHsv(Repeat(hue, 1), saturation, value));
}

void PuzzleShowcase::OnFirstFrame() {
  nextButton->onClick.Add(this, &PuzzleShowcase::Next);
  Next();
}

void PuzzleShowcase::Next() {
  if (_kind) {
    _kind->Hide();
    Destroy(Ref<SceneObject>(_kind->currentObject->object));
  }
  Ref<ItemObject> item = items.at(_shown % items.size())->Instantiate();
  item->transform->SetParent(transform);
  _kind = kinds.at(_shown++ % kinds.size());
  _kind->StartPuzzle(item, false);
  _kind->Show();
}

}  // namespace lumo::Puzzles
