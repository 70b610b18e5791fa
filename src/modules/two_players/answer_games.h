#pragma once

#include "framework/ui/audio/manager_sounds.h"
#include "modules/two_players/vs_game.h"

namespace lumo::TwoPlayers {

// A card with a number or a picture. It answers when it is touched, not when it is let go: this is a race.
class KW_VS_Answer : public Component, public PointerDownHandler {
  FIELDS(Component, TR_Card, Text_Number, GO_Underline, Image_Content, SC_SpriteFlickerer, PS_CorrectParticles)
  Ref<Transform> TR_Card;
  Ref<Label> Text_Number;
  Ref<SpriteRenderer> Image_Content;
  Callback<> onClick;

  void SetData(int number);
  void SetData(const Ref<Sprite>& picture, Vec2 offset = {});
  void Clear();
  void DoRightAnimation();
  void DoWrongAnimation();
  void OnPointerDown(PointerEvent&) override { onClick(); }

 private:
  void Appear();
  Ref<SceneObject> GO_Underline;  // tells 6 from 9 across the table
  Ref<SpriteFlickerer> SC_SpriteFlickerer;
  Ref<ParticleSystem> PS_CorrectParticles;
};

// Both children get the same question, with the right answer in the same slot. Who touches it first gets the point, and
// both the next question; a wrong answer costs one.
class AnswerGame : public KW_VS_GameBase {
  FIELDS(KW_VS_GameBase, arrayP1Answers, arrayP2Answers)
  std::vector<Ref<KW_VS_Answer>> arrayP1Answers, arrayP2Answers;
  void OnWake() override;
  void OnUpdate() override;

 protected:
  virtual void FillAnswers() = 0;
  void GenerateQuestion() override;
  void ClearScene() override;

  // One for each slot: `right` in the correct one, different ones of `others` around it.
  template <class T>
  std::vector<T> Deal(const T& right, std::vector<T>& others) const;

  size_t _correctSlot = 0;

 private:
  struct Press {
    bool isPlayerOne;
    size_t slot;
    double at;  // seconds
  };
  void CheckAnswers(const std::vector<Press>& presses);
  bool IsRight(bool isPlayerOne, const std::set<size_t>& slots);  // or tells and counts the mistakes
  Routine EnableAnswers();

  std::vector<Press> _presses;  // not judged yet
  bool _canAnswer = true;
  size_t _lastSlot = 0;  // that was right
  double _lastAnswer = -1;
};

class KW_VS_CountingGameQuestionContainer : public Component {
  FIELDS(Component, Item_QuestionObj)
  void SetQuestionObjCount(int count, const Ref<Sprite>& picture);
  void Clear();

 private:
  Ref<SpriteRenderer> Item_QuestionObj;
};

// Count the things and touch their number.
class KW_VS_CountingGame : public AnswerGame {
  FIELDS(AnswerGame, SC_P1QuestionContainer, SC_P2QuestionContainer, arraySprites)
  Ref<KW_VS_CountingGameQuestionContainer> SC_P1QuestionContainer, SC_P2QuestionContainer;

 private:
  void FillAnswers() override;
  void ClearScene() override;
  std::vector<Ref<Sprite>> arraySprites;
  int _previousNumber = 0;
};

// Touch the one picture that both halves show.
class KW_VS_SimilarGame : public AnswerGame {
  FIELDS(AnswerGame, arraySprites)

 private:
  void FillAnswers() override;
  std::vector<Ref<Sprite>> arraySprites;
  Ref<Sprite> _previousAnswer;
};

struct SpriteToVoiceMap {
  Ref<Sprite> sprite;
  Ref<AudioClip> voice;
  RECORD(sprite, voice)
};

// Touch the picture that the voice names.
class KW_VS_VoiceGame : public AnswerGame {
  FIELDS(AnswerGame, arraySpriteToVoiceMaps)
  METHODS(AnswerGame, Trigger_ButtonClick_PlayQuestionAudio)
  void Trigger_ButtonClick_PlayQuestionAudio();
  void OnUpdate() override;

 private:
  void UpdateSoundList();
  void FillAnswers() override;
  void ClearScene() override;

  std::vector<SpriteToVoiceMap> arraySpriteToVoiceMaps;
  std::vector<size_t> _arrayPlayedQuestionsIDs;
  std::string _audioName;  // empty while there is no question
  float _currentQuestionDelay = 0;
  bool _questionVoicePlayed = false, _isSorted = false;
};

}  // namespace lumo::TwoPlayers
