#pragma once

#include "educational/framework/game_base.h"
#include "educational/framework/items/tracing_progress_bar.h"
#include "educational/letters/tracing/buttons.h"

namespace lumo::Educational::Letters::Tracing {

// The child traces the letters, numbers or shapes of the start data, one after the other.
class Game_TracingNumbers : public EducationalGames_GameBase, public ITracingExtension {
  FIELDS(EducationalGames_GameBase, _gameType, timerCountdown, tracer, buttons, shapeParent, sentencePrefab,
         shapePicture, _toCome, _card, ConfettiParticle, _useProgressBar, _tracingProgressBar, _spectator, _spectators,
         _build, _buildSound)
  METHODS(EducationalGames_GameBase, CreateShape)
  GameType _gameType = GameType::ABC;
  float timerCountdown = 2.1f;
  Ref<Tracer> tracer;
  Ref<TracingButtons> buttons;
  Ref<Transform> shapeParent;
  Ref<CompoundShape> sentencePrefab;  // for a typed text; may be missing
  Ref<SpriteRenderer> shapePicture;
  Ref<SpriteRenderer> _toCome;               // over the berries: those still to be counted are pale
  Ref<Transform> _card;                      // under each symbol and its thing when they come back
  Ref<ItemParticleSystem> ConfettiParticle;  // may be missing; without it nobody praises
  bool _useProgressBar = true;
  Ref<TracingProgressBar> _tracingProgressBar;
  Ref<SpriteRenderer> _spectator;  // hops with joy; each group of symbols has another one
  std::vector<Ref<Sprite>> _spectators;
  Ref<Transform> _build;  // what the shapes make together, part by part; or none
  Ref<AudioClip> _buildSound;

  void Activate(const StartData& startData) override;
  void Trigger_ButtonClick_NextShape(bool hasSound) override;
  void Spell() override;
  void ResetShape() override;
  void CreateShape();  // anew, on the spot

 private:
  Routine Init();
  Routine PlayIntroAnimation();
  void BringShape();
  void StartTrace();
  Ref<UserTraceInput> TypedText() const { return sentencePrefab ? FindFirst<UserTraceInput>() : nullptr; }
  std::vector<Ref<Shape>> BringText(const std::string& typed);
  Routine RetireShape(float scale);
  Routine PraiseAndGoOn();
  Routine FinishSequence();
  void CountSide();
  Routine CountWhileWriting();
  void ShowThing() { shapePicture->sprite = _catalogue->GetCurrentShape().Picture(); }
  Routine BringBackWhatWasTraced();
  Routine PutTogether();
  Ref<Transform> BringBack(size_t symbol);
  void PlayQuestionAudio() override;
  const std::string& Symbol() const { return _requiredSymbolsList[_currentSymbolIndex]; }
  const ShapesManager::Entry& EntryOf(size_t symbol) const {
    return _catalogue->shapes.at(static_cast<size_t>(_catalogue->IndexOf(_requiredSymbolsList[symbol])));
  }
  int SymbolCount() const { return static_cast<int>(_requiredSymbolsList.size()); }

  std::vector<std::string> _requiredSymbolsList;
  size_t _currentSymbolIndex = 0;
  Ref<ShapesManager> _catalogue;
  Ref<Shape> currentShape;
  std::map<size_t, std::vector<Color>> _crayons;  // of each symbol's strokes
  std::vector<Ref<Label>> _writtenAbove;          // in the row of symbols
  RoutineHandle _counting;                        // berries onto the tray
};

}  // namespace lumo::Educational::Letters::Tracing
