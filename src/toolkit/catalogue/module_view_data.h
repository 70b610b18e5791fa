/*
 * Describes the catalogue that the lobbies read, and the record that a tap on a tile produces. A
 * collection holds modules, a module holds its games, and each game points to a record of its own,
 * kept apart from how it is shown. Flags set in the catalogue reach that record through
 * Initialize, which therefore comes before any lobby asks for them. When a game is started,
 * ModuleViewStartData carries the chosen game, its module and the place of the tap.
 */
#pragma once

#include "framework/core/application_config.h"
#include "framework/core/module_data.h"
#include "framework/ui/utils.h"

// What the lobbies show: modules in order, each with its icon, panel and game tiles.

namespace lumo {

// Named ahead because SetData below takes one before the class is defined.
class ModuleViewData;

// A game's tile.
class ModuleViewGameData : public DataAsset {
  FIELDS(DataAsset, _moduleName, _moduleGameData, _gameSprite, _isComingSoon, _playAudioOnGameStart, _hasLobbyHeader,
         _lobbyHeaderText)

  void SetData(const Ref<ModuleViewData>& moduleViewData, const Ref<ApplicationConfig>& applicationConfig);

  const std::string& ModuleName() const { return _moduleName; }
  void SetModuleName(std::string name) { _moduleName = std::move(name); }
  const Ref<lumo::ModuleGameData>& ModuleGameData() const { return _moduleGameData; }
  // Needed before SetData and the three getters that ask the record, as they go through it
  // unchecked.
  void SetModuleGameData(const Ref<lumo::ModuleGameData>& game) { _moduleGameData = game; }
  const Ref<Sprite>& GameSprite() const { return _gameSprite; }
  void SetGameSprite(const Ref<Sprite>& sprite) { _gameSprite = sprite; }
  bool HasLobbyHeader() const { return _hasLobbyHeader; }
  void SetHasLobbyHeader(bool has) { _hasLobbyHeader = has; }
  const std::string& LobbyHeaderText() const { return _lobbyHeaderText; }  // key of a text
  void SetLobbyHeaderText(std::string term) { _lobbyHeaderText = std::move(term); }

  // As the game's own record has them; the catalogue's flags get there when its module is initialised.
  std::string AnalyticsID() const { return _moduleGameData->AnalyticsID(); }
  bool IsComingSoon() const { return _moduleGameData->IsComingSoon(); }
  bool PlayAudioOnGameStart() const { return _moduleGameData->PlayAudioOnGameStart(); }

 private:
  std::string _moduleName;
  // Its flags are overwritten by SetData, whatever they were before.
  Ref<lumo::ModuleGameData> _moduleGameData;
  // May be null: the tile then leaves its image as it is.
  Ref<Sprite> _gameSprite;
  // The first two are only what SetData copies from; a later change to them shows nowhere until it
  // runs again. _hasLobbyHeader is read directly.
  bool _isComingSoon = false, _playAudioOnGameStart = false, _hasLobbyHeader = false;
  // The tile looks it up in the current language, and only when _hasLobbyHeader is set.
  std::string _lobbyHeaderText;
};

// A module's icon on the sea, its panel in the grid lobby and its tiles.
class ModuleViewData : public DataAsset {
  FIELDS(DataAsset, _moduleData, _moduleViewGameDataList, _moduleSprite, _descriptionText, _moduleGridItemTemplate,
         _hasTabletVersion, _moduleGridItemTemplateForTablet, _lobbyIconTemplate, _moduleIconID)

  // Once at the start of the app: its games learn their module's name and the catalogue's flags.
  void Initialize(const Ref<ApplicationConfig>& applicationConfig);
  // Does the games only; Initialize also calls Init on the module's own data.
  void InitializeViewData(const Ref<ApplicationConfig>& applicationConfig);
  const Ref<SceneObject>& GetModuleGridItemTemplate(MobileDeviceType deviceType) const;

  const Ref<lumo::ModuleData>& ModuleData() const { return _moduleData; }
  void SetModuleData(const Ref<lumo::ModuleData>& moduleData) { _moduleData = moduleData; }
  // This is the module's own list, not a copy, so changes made through it last. The grid panel
  // copies it before shuffling for that reason.
  std::vector<Ref<ModuleViewGameData>>& ModuleViewGameDataList() { return _moduleViewGameDataList; }
  const Ref<Sprite>& ModuleSprite() const { return _moduleSprite; }
  void SetModuleSprite(const Ref<Sprite>& sprite) { _moduleSprite = sprite; }
  const std::string& DescriptionText() const { return _descriptionText; }  // key of a text
  void SetDescriptionText(std::string term) { _descriptionText = std::move(term); }
  // The general template whatever the device; GetModuleGridItemTemplate is the one that chooses.
  const Ref<SceneObject>& ModuleGridItemTemplate() const { return _moduleGridItemTemplate; }
  bool HasTabletVersion() const { return _hasTabletVersion; }
  const Ref<SceneObject>& LobbyIconTemplate() const { return _lobbyIconTemplate; }
  const std::string& ModuleIconID() const { return _moduleIconID; }

 private:
  Ref<lumo::ModuleData> _moduleData;
  // In the order that the grid starts from as long as nothing has been shuffled.
  std::vector<Ref<ModuleViewGameData>> _moduleViewGameDataList;
  Ref<Sprite> _moduleSprite;
  std::string _descriptionText;
  Ref<SceneObject> _moduleGridItemTemplate;
  bool _hasTabletVersion = false;
  Ref<SceneObject> _moduleGridItemTemplateForTablet, _lobbyIconTemplate;
  std::string _moduleIconID;
};

// Modules in the order in which the lobbies show them.
class ModuleViewCollection : public DataAsset {
  FIELDS(DataAsset, _moduleCollectionList)
  using Item = Ref<ModuleViewData>;

  // An index outside the list throws, a negative one too: -1 turns into the largest size_t. The
  // reference lets a module be replaced in place, but adding or removing modules can leave it
  // dangling.
  Item& operator[](int index) { return _moduleCollectionList.at(static_cast<size_t>(index)); }
  int Count() const { return static_cast<int>(_moduleCollectionList.size()); }
  void Initialize(const Ref<ApplicationConfig>& applicationConfig);  // each of its modules
  // Doesn't look for duplicates. A module added twice is initialised twice, and Remove takes out
  // just the first.
  void Add(const Item& item) { _moduleCollectionList.push_back(item); }
  void Insert(int index, const Item& item);
  bool Remove(const Item& item);
  // Throws for an index outside the list, where Remove merely returns false for a missing module.
  void RemoveAt(int index);
  void Clear() { _moduleCollectionList.clear(); }
  int IndexOf(const Item& item) const;  // -1 when it isn't there
  bool Contains(const Item& item) const { return IndexOf(item) >= 0; }
  // Loops can't replace an entry through these, and the list mustn't grow or shrink while one
  // runs.
  auto begin() const { return _moduleCollectionList.begin(); }
  auto end() const { return _moduleCollectionList.end(); }

 private:
  std::vector<Item> _moduleCollectionList;
};

class ModuleViewSettings : public DataAsset {
  FIELDS(DataAsset, _activeModuleCollectionData)
  const Ref<ModuleViewCollection>& ModuleViewCollectionData() const { return _activeModuleCollectionData; }
  // Doesn't initialise the collection: its games' records get their flags only once its Initialize
  // is called.
  void SetModuleCollectionData(const Ref<ModuleViewCollection>& collection) {
    _activeModuleCollectionData = collection;
  }

 private:
  Ref<ModuleViewCollection> _activeModuleCollectionData;
};

// Holds one module and no logic. The field bears the name of its type, so the type has to be
// written with its namespace.
class ModuleViewStateStore : public DataAsset {
  FIELDS(DataAsset, ModuleViewData)
  Ref<lumo::ModuleViewData> ModuleViewData;
};

// The lobby's side of a game's start, made beside the controller's IModuleStartData.
class IModuleViewStartData {
 public:
  virtual ~IModuleViewStartData() = default;
  virtual Ref<ModuleViewGameData> ModuleViewGame() const = 0;
  virtual Ref<lumo::ModuleViewData> ModuleViewData() const = 0;
  virtual Vec3 ClickPosition() const = 0;
  // A reference into the record itself: what one holder adds, the others see, and it mustn't be
  // kept longer than the record.
  virtual GameParameterBuilder& GetExtraAnalyticsParameters() = 0;
};

class ModuleViewStartData : public IModuleViewStartData {
 public:
  // Despite its name, moduleGameData is the catalogue's view of the game, not the record that
  // ModuleGameData() returns.
  ModuleViewStartData(Ref<ModuleViewGameData> moduleGameData, Ref<lumo::ModuleViewData> moduleIdentifier,
                      Vec3 clickPosition)
      : _moduleGameData(std::move(moduleGameData)),
        _moduleIdentifier(std::move(moduleIdentifier)),
        _clickPosition(clickPosition) {}
  Ref<ModuleViewGameData> ModuleViewGame() const override { return _moduleGameData; }
  Ref<lumo::ModuleViewData> ModuleViewData() const override { return _moduleIdentifier; }
  Vec3 ClickPosition() const override { return _clickPosition; }
  GameParameterBuilder& GetExtraAnalyticsParameters() override { return _gameParameters; }

 private:
  Ref<ModuleViewGameData> _moduleGameData;
  Ref<lumo::ModuleViewData> _moduleIdentifier;
  // Fixed when the record is made; a tile that scrolls on afterwards doesn't change it.
  Vec3 _clickPosition;
  GameParameterBuilder _gameParameters;
};

}  // namespace lumo
