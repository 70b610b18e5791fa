#pragma once

#include "engine/puppet/puppet.h"
#include "toolkit/minigame/round_game.h"

// A sum of two numbers: the card with the right answer goes onto its silhouette, six rounds. One game just shows the
// sum, in the other a teacher reads it out.

namespace lumo::DragPlace {

class ItemProduct_Numbers : public Product {
  FIELDS(Product, Text, dots, pickUpSound)
  Ref<Label> Text;
  std::vector<Ref<Transform>> dots;  // as many as the number says, to be counted by who can't read it
  std::string pickUpSound;

  void Init() override;
  void SetPlant(const Ref<Sprite>& sprite, Color color, const std::string& text);
  void Appear();
  void Hide(bool anim) override;

 private:
  void ShowDots(int number);
};

// A number, a sign or the answer's silhouette.
class ItemShape_Numbers : public ItemPlaceBase {
  FIELDS(ItemPlaceBase, TR_Content, Text, SR_Main, PS_ParticleSmoke, SC_ParticleSmoke, PS_Win, hoverScale, arrayApples)
  Ref<Transform> TR_Content;
  Ref<Label> Text;  // this and the following may be missing
  Ref<SpriteRenderer> SR_Main;
  Ref<ParticleElement> PS_ParticleSmoke;  // as it appears
  Ref<ParticleElement> SC_ParticleSmoke;  // as it takes a card
  Ref<ItemParticleSystem> PS_Win;
  float hoverScale = 1.065f;                // under a dragged card
  std::vector<Ref<Transform>> arrayApples;  // in a row, as many as the number says

  void Init() override;
  void SetData(const Ref<Sprite>& sprite, Color color, const std::string& text);
  void SetFruit(const Ref<Sprite>& fruit);
  void Show(bool anim) override;
  void Hide(bool anim) override;
  void Touching() override;
  void TouchingOut(bool anim) override;
  void Take(const Ref<ItemDrag>& product) override;

 private:
  void ShowApples(int number);

  bool canTake = false;
  float _restScale = 1, _applesY = 0, _appleScale = 1;
};

class AppleSums : public RoundGame {
  FIELDS(RoundGame, arrayColors, arraySprites, arrayItemProducts, arrayPlaces, TR_ApplesGo, fruits, arrayCollected)
  std::vector<Color> arrayColors;
  std::vector<Ref<Sprite>> arraySprites;  // both lists hold at least two more than there are cards
  std::vector<Ref<ItemProduct_Numbers>> arrayItemProducts;
  enum Part { kFirst, kPlus, kSecond, kEquals, kAnswer };
  std::vector<Ref<ItemShape_Numbers>> arrayPlaces;  // by Part
  Ref<Transform> TR_ApplesGo;                       // to there, once they are added
  std::vector<Ref<Sprite>> fruits;                  // others are counted in each round
  std::vector<Ref<Transform>> arrayCollected;       // one for each round; the last picture in it shows its fruit

 protected:
  static constexpr int kRounds = 6;
  void CreateLevel();
  virtual Routine DelayGrow(float delay) = 0;
  Routine GrowCards();
  virtual void Reward(bool isLastRound) = 0;
  Routine AddTheApples();
  std::vector<std::string> SumInWords() const;
  std::string NumberWord(Part part) const;

  int _levelIndex = 0;  // rounds done
  std::string _wipeSound;

 private:
  void PlaceFinished(const Ref<ItemPlaceBase>& place) override;
  Routine DelayTryNext();
  void ShowHint() override;
};

class MiniGame_Numbers_KW2 : public AppleSums {
  FIELDS(AppleSums, SC_Owl)
  MiniGame_Numbers_KW2() { _wipeSound = "fx_page16"; }
  Ref<Puppet> SC_Owl;  // is glad of each answer

  void OnFirstFrame() override;

 private:
  Routine DelayGrow(float delay) override;
  Routine ReadTheSum();
  void Reward(bool isLastRound) override;

  RoutineHandle _reading;
};

class MiniGame_Numbers : public AppleSums {
  FIELDS(AppleSums, SC_Teacher, TR_Content, TR_TopPanel)
  MiniGame_Numbers() { _wipeSound = "fx_page15"; }
  Ref<Puppet> SC_Teacher;
  Ref<Transform> TR_Content;   // the board: it makes room for the teacher, then for the cards
  Ref<Transform> TR_TopPanel;  // makes room on a narrow screen; may be missing

  void OnWake() override;
  void OnFirstFrame() override;

 private:
  Routine Introduce();
  Routine PlayHi();
  Routine ReadTheSum();
  Routine DelayGrow(float delay) override;
  void Reward(bool isLastRound) override;
  Ref<ItemAudioSource> Say(const std::string& line);
};

}  // namespace lumo::DragPlace
