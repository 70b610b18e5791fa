#pragma once

#include "colouring/controller/category_data.h"
#include "colouring/painting/elements.h"
#include "toolkit/minigame/child_helper.h"

// What a blank sheet has on it, so that a child knows how to begin.

namespace lumo::Colouring {

// One of its drawings, printed in pale lines that shimmer through paint.
class PrintedPicture : public Component {
  FIELDS(Component, _drawings, _ink)
  void OnWake() override;
  void DrawAnother();  // on a sheet that is white again

 protected:
  virtual Ref<SceneObject> Draw();  // the lines; all that comes with them lies on them
  Ref<SceneObject> Print(const Ref<Sprite>& lines, float wax);
  Ref<SpriteRenderer> Lay(const Ref<Sprite>& picture, const std::string& shader, int order);  // it sees the paint

  std::vector<Ref<Sprite>> _drawings;  // the last one is on the sheet

 private:
  Routine ShowWhenRead(Ref<SceneObject> drawing);

  Color _ink;
};

// What one of the drawings leads to.
struct StarTrail {
  Ref<Sprite> drawing, done;  // the second one in colour
  std::vector<Vec2> stars;    // along its lines
  Ref<Sprite> guest;
  Vec2 guestAt;
  std::string guestName;  // the line that tells who it is
  RECORD(drawing, done, stars, guest, guestAt, guestName)
};

// Stars lie on its lines, for a finger that follows them. With the last one the picture gets its colours, and
// somebody joins it.
class StarPicture : public PrintedPicture {
  FIELDS(PrintedPicture, _trails, _star)
  bool IsFinished() const { return _stars.empty(); }
  void ShowLine(ChildHelper& hand);  // it follows the stars
  void BringGuest();
  void OnUpdate() override;

 protected:
  Ref<SceneObject> Draw() override;

 private:
  const StarTrail& Trail() const;
  void Collect(const Ref<SpriteRenderer>& star);

  std::vector<StarTrail> _trails;
  Ref<Sprite> _star;
  std::vector<Ref<SpriteRenderer>> _stars;  // not yet reached
};

// A page drawn in white wax: only its eyes look out of the white paper, until paint shows the rest. Then it greets.
class WaxPicture : public PrintedPicture {
  FIELDS(PrintedPicture, _themes)
  void Greet();

 protected:
  Ref<SceneObject> Draw() override;

 private:
  std::vector<Ref<DataColoringCategory>> _themes;
  std::string _spokenName;
};

// Draws a heart of light until a finger calls it, and keeps it company.
class Firefly : public Component {
  FIELDS(Component, SR_Body, PS_Trail)
  void OnWake() override { _home = Position(); }
  void OnUpdate() override;
  void FlyTo(Vec2 place);
  void DrawHeart() { _alone = 100; }

 private:
  Vec2 OnTheHeart() const;

  Ref<SpriteRenderer> SR_Body;
  Ref<ParticleSystem> PS_Trail;
  Vec2 _home, _company;
  float _alone = 100, _flown = 0;  // seconds
};

}  // namespace lumo::Colouring
