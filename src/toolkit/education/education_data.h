#pragma once

#include "framework/ui/audio/audio_track.h"

// What the educational games know of their content. The values lie in content/data.
namespace lumo {

struct ContentInstanceData {
  Ref<Sprite> MainSprite;
  RECORD(MainSprite)
};

struct GameData {
  ContentInstanceData MainData;
  RECORD(MainData)
};

// Makes up the content of a game's rounds.
class GameContentBaseSO : public DataAsset {
  FIELDS(DataAsset, GameIntroTrack, CustomBackgroundTrack, PlayQuestionEachRound, RoundsToPlay, _roundIndex)
  Ref<AudioTrackBaseSO> GameIntroTrack, CustomBackgroundTrack;
  bool PlayQuestionEachRound = false;
  int RoundsToPlay = 0;

  virtual void Init() = 0;
  virtual GameData GenerateContent() = 0;  // for one round
  int RoundIndex() const { return _roundIndex; }

 protected:
  int _roundIndex = 0;
};

// Which rounds a generator is for, counted by those already played.
struct RoundGenerator {
  Ref<GameContentBaseSO> GeneratorToUse;
  std::vector<int> RoundsList;
  RECORD(GeneratorToUse, RoundsList)
};

// What a lobby needs to start one educational game; each family of games adds its own fields.
class EducationalGamesStartData : public DataAsset {
  FIELDS(DataAsset, GameName, SceneTemplate, ContentSO, Thumbnail)
  std::string GameName;
  std::string SceneTemplate;  // the game itself: a template, copied into the lobby's scene
  Ref<GameContentBaseSO> ContentSO;
  Ref<Sprite> Thumbnail;
};

// Colours of a drawn shape.
struct ColorData {
  Color ShapeColor, StrokeColor, ShapeStrokeColor;
  RECORD(ShapeColor, StrokeColor, ShapeStrokeColor)
};

struct ColorsSharedData {
  Color MainColor, OutlineColor;
  RECORD(MainColor, OutlineColor)
};

class ColorDataContainer : public DataAsset {
  FIELDS(DataAsset, ColorsDatasList)
  std::vector<ColorsSharedData> ColorsDatasList;
};

struct ShapeProperties {
  Color ShapeColor;
  Ref<Sprite> ShapeSprite;
  Vec2 ShapeSize{1, 1}, ShapeOffset;
  RECORD(ShapeColor, ShapeSprite, ShapeSize, ShapeOffset)
};

struct ShapePropertiesData {
  std::string CardID;
  ShapeProperties ShapeData, ShapeOutlineData;
  RECORD(CardID, ShapeData, ShapeOutlineData)
};

struct SpriteColorCombo {
  Ref<Sprite> sprite;
  Color color;
  RECORD(sprite, color)
};

struct LetterToWord {
  std::string Letter, Word;
  Ref<lumo::Sprite> Sprite;
  Ref<AudioClip> Audio;
  RECORD(Letter, Word, Sprite, Audio)
};

// One letter of a language, with something that begins with it.
class DataLocalItem : public DataAsset {
  FIELDS(DataAsset, id, sprite, sprite_small, sound)
  std::string id;
  Ref<Sprite> sprite, sprite_small;
  Ref<AudioClip> sound;
};

// The letters of one language.
class DataLocalPack : public DataAsset {
  FIELDS(DataAsset, packID, arrayItems)
  std::string packID;
  std::vector<Ref<DataLocalItem>> arrayItems;
};

}  // namespace lumo
