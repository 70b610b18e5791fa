#include "educational/framework/items/expandable_sprite_container.h"
#include "educational/maths/addition/sum_game.h"

namespace lumo::Educational::Maths {

// A sum up to five as two rows of one thing to eat, the smaller row first.
class Game_AddWithPicture : public SumGame {
  FIELDS(SumGame, _spriteDataList, _smallerRow, _largerRow, _centerTR, _plusImage, _questionEndImage, _questionText,
         SGStartDelay)
  Game_AddWithPicture() { ReportOnlyWhenOpen(); }

 private:
  static constexpr int kLargestResult = 5;
  static constexpr float kSignRoom = 1.2f, kPanelTime = 0.5f;

  // Most sums up to five are "one and some more": a different smaller row each time brings the others, too.
  Sum DrawSum() override {
    Sum sum = _sum;
    for (int tries = 0; tries < 20 && sum.first == _sum.first; ++tries) {
      sum = DrawAddition(_numbersList, kLargestResult - 1, kLargestResult);
      if (sum.first > sum.second) std::swap(sum.first, sum.second);
    }
    return sum;
  }

  Routine ShowSum() override {
    Tween::Scale(_questionMark, 1, kPanelTime);
    _questionText->text = "?";
    co_await Seconds(SGStartDelay);
    CalculateAndPopulateQuestion(Random::Element(_spriteDataList));
    co_await ScaleParts(1, _tweaker.SGCardAnimationDuration, _tweaker.SGCardAnimationSound);
    co_await Seconds(kPanelTime);
  }

  void ShowAnswer() override {
    Tween::Scale(_questionMark, 0.0f, kPanelTime);
    _questionText->text = _currentAnswer->AnswerText->text;
    Sounds::Play(Sounds::Number(_sum.Result()));
  }
  void PraiseSum() override {}  // it comes once all has been eaten

  Routine ClearRound() override {
    co_await ScaleParts(0, _tweaker.RFCardFinishAnimationDelay, "fx_page15");
    PraiseWithChime();
    co_await HideCards();
  }

  std::vector<Ref<SpriteRenderer>> Countables() const override {
    std::vector<Ref<SpriteRenderer>> things;
    for (auto& row : {_smallerRow, _largerRow})
      for (auto& thing : row->SpawnedSpritesList) things.push_back(thing->SR_Sprite);
    return things;
  }

  // The larger row lies on the centre, and the rest beside it.
  void CalculateAndPopulateQuestion(const Ref<Sprite>& picture) {
    float smaller = Fill(_smallerRow, _sum.first, picture), larger = Fill(_largerRow, _sum.second, picture);
    Vec3 left = _centerTR->Position() - Vec3(larger / 2, 0);
    _largerRow->SetPosition(left);
    _plusImage->SetPosition(left - Vec3(kSignRoom, 0));
    _smallerRow->SetPosition(left - Vec3(2 * kSignRoom + smaller, 0));
    _questionEndImage->SetPosition(left + Vec3(larger + kSignRoom, 0));
  }

  // Gives the row's width.
  static float Fill(const Ref<ExpandableSpriteContainer>& row, int count, const Ref<Sprite>& picture) {
    row->transform->SetLocalScale(1);
    row->ClearData();
    row->SetData(count, picture);
    float width = row->GetBounds();
    row->transform->SetLocalScale(0);
    return width;
  }

  Routine ScaleParts(float scale, float duration, Sounds::Sound sound) {
    std::array<Mover, 4> parts = {_smallerRow, _plusImage, _largerRow, _questionEndImage};
    for (auto& part : parts) {
      Pop(part, scale, duration, sound);
      co_await Seconds(_tweaker.SGCardAnimationDelay);
    }
  }

  std::vector<Ref<Sprite>> _spriteDataList;
  Ref<ExpandableSpriteContainer> _smallerRow, _largerRow;
  Ref<Transform> _centerTR, _plusImage, _questionEndImage;
  Ref<Label> _questionText;
  float SGStartDelay = 0.3f;
};
REGISTER_TYPE(Game_AddWithPicture)

}  // namespace lumo::Educational::Maths
