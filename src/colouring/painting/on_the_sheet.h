#pragma once

#include "colouring/controller/category_data.h"
#include "colouring/painting/elements.h"

// What a blank sheet has on it, so that a child knows how to begin.

namespace lumo::Colouring {

// One of its drawings, printed in pale lines that paint covers.
class PrintedPicture : public Component {
  FIELDS(Component, _drawings, _ink)
  void OnWake() override;
  void DrawAnother();  // on a sheet that is white again

 protected:
  virtual void Draw();
  void Print(const Ref<Sprite>& lines, float wax);

 private:
  std::vector<Ref<Sprite>> _drawings;
  Color _ink;
};

// A page drawn in white wax: only its eyes look out of the white paper, until paint shows the rest. Then it greets in
// its own colours for a moment.
class WaxPicture : public PrintedPicture {
  FIELDS(PrintedPicture, _themes)
  void Greet();

 protected:
  void Draw() override;

 private:
  Routine ShowColors();

  std::vector<Ref<DataColoringCategory>> _themes;
  Ref<LayeredPicture> _picture;
  std::string _spokenName;
};

// Draws a heart of light until a finger calls it, and keeps it company.
class Firefly : public Component {
  FIELDS(Component, SR_Body, PS_Trail)
  void OnWake() override { _home = Position(); }
  void OnUpdate() override;

 private:
  Vec2 OnTheHeart() const;

  Ref<SpriteRenderer> SR_Body;
  Ref<ParticleSystem> PS_Trail;
  Vec2 _home, _company;
  float _alone = 100, _flown = 0;  // seconds
};

}  // namespace lumo::Colouring
