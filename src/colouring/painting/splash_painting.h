#pragma once

#include "colouring/painting/painting_base.h"

namespace lumo::Colouring {

// A balloon full of paint.
class ItemBalloon : public Component {
  FIELDS(Component, SR_Body, Particle_BalloonPop)
  double thrownAt = 0;  // seconds
  void ShowBallon(Vec2 place, const Color& color, Vec3 scale);
  void DoSplash(Callback<> onBurst);
  void Land() { Tween::KillTarget(SR_Body->transform, true); }
  void Hide();
  bool IsFree() const { return !SR_Body->object->IsActive() && !Particle_BalloonPop->IsPlaying(); }

 private:
  void PopBalloon();

  Ref<SpriteRenderer> SR_Body;
  Ref<ParticleSystem> Particle_BalloonPop;
  int soundIndex = 0;
};

// A touch throws a balloon at the sheet, a drag a row of them; each leaves a splash where it bursts.
class SplashPaintingSystem : public PaintingBase {
  FIELDS(PaintingBase, gameColoringBrushBase, brushColors, brushSprites, _balloonTemplate, balloonStartScale,
         throwDistance)
  void OnUpdate() override;
  void Hide() override;
  void Clear() override;

 protected:
  void Prepare(const Ref<LayeredPicture>&) override { gameColoringBrushBase->Init(); }
  bool Press(Vec2 place) override;
  void MoveTo(Vec2 place) override;

 private:
  void ThrowBalloon(Vec2 place, const std::optional<Target>& target);
  Ref<ItemBalloon> GetBalloon();
  Color GetRandomColor() const { return Random::Element(brushColors->arrayColors); }
  void OnBalloonPop(const Target& target, Vec2 place, const Color& color, const Ref<Sprite>& shape);

  Ref<GameColoringBrushBase> gameColoringBrushBase;
  Ref<BrushColors> brushColors;
  Ref<BrushSprites> brushSprites;
  Ref<ItemBalloon> _balloonTemplate;
  Vec3 balloonStartScale{1.3f, 1.3f, 1.3f};
  float throwDistance = 1;

  std::optional<Target> _target;  // none when the touch began beside the sheet
  Vec2 _lastSpawnPos;
  std::vector<Ref<ItemBalloon>> itemBalloonPool;
};

}  // namespace lumo::Colouring
