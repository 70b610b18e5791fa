#include "educational/letters/cards/improved_scroll.h"
#include "educational/letters/cards/scroll_list.h"

namespace lumo::Educational::Letters {

// Fills both lists; a card that is tapped in either shows on the sliding panel, until that is tapped.
class CardListsShowcase : public Component {
  FIELDS(Component, _dataContent, _list, _ring, _panel, _mainCard)
  METHODS(Component, ClosePanel)
  void ClosePanel() { _panel->Hide(true); }

  void OnFirstFrame() override {
    _dataContent->Init();
    _panel->Hide(false);
    _list->Init();
    _list->CreateCardsList(_dataContent->GetCategoryByType(CategoryType::LETTERS).arrayCards);
    _list->CallBack_SelectCard = {this, [this](int, Ref<ItemCard> card) { ShowOnPanel(card->dataCard); }};
    _list->OpenCards(2, _list->Position(), {}, 0.4f);
    _ring->CreateCardsList(_dataContent->GetCategoryByType(CategoryType::WORDS).arrayCards);
    _ring->CallBack_OnCardClick = {this, [this](Ref<ItemGameCard> card) { ShowOnPanel(card->dataCard); }};
  }

 private:
  void ShowOnPanel(const DataCard& card) {
    _mainCard->SetData(card);
    _panel->Activate(true);
  }

  Ref<DataContent> _dataContent;
  Ref<ScrollList> _list;
  Ref<ImprovedScroll> _ring;
  Ref<ButtonGift> _panel;
  Ref<ItemMainCard> _mainCard;
};
REGISTER_TYPE(CardListsShowcase)

}  // namespace lumo::Educational::Letters
