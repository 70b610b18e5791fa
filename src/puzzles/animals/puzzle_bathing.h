#pragma once

#include "puzzles/animals/care_puzzle.h"
#include "toolkit/pieces/pet_pieces.h"

namespace lumo::Puzzles {

// The muddy animal wishes for soap, then for the shower, then for the towel.
class Puzzle_Bathing : public CarePuzzle {
  FIELDS(CarePuzzle, _IWB_A_wishBubble, _array_PC_bathingContent, _T_soapTr, _T_cloudTr, _T_towelTr, _IPS_bubbles,
         _IPS_Shower, _MD_dirtManager, _tub)
  void Init() override;
  void StartPuzzle(const Ref<ItemObject>& itemObject, bool isFirstPuzzle) override;
  void Hide() override;
  void Clear() override;

 private:
  Routine Play() override;
  Routine AskFor(std::string id);
  Routine SoapAnimation();
  Routine WaterAnimation();
  Routine TowelAnimation();
  Routine JumpTo(Ref<Transform> place, Vec2 offset);

  Ref<ItemWishBubble_Animals> _IWB_A_wishBubble;
  std::vector<PuzzleContent> _array_PC_bathingContent;
  Ref<Transform> _T_soapTr, _T_cloudTr, _T_towelTr, _tub;
  Ref<ItemParticleSystem> _IPS_bubbles, _IPS_Shower;
  Ref<ManagerDirt> _MD_dirtManager;
};

}  // namespace lumo::Puzzles
