#include "educational/framework/items/round_story.h"

#include "educational/framework/sounds.h"

namespace lumo::Educational {

REGISTER_TYPE(RoundStory)

void RoundStory::GoOn(const Component& game, int solvedRounds) {
  if (Ref<RoundStory> story = game.GetInChildren<RoundStory>())
    story->Get<Animator>()->Play(std::to_string(solvedRounds));
}

void RoundStory::Keep(const Component& game, const Ref<Sprite>& picture) {
  if (Ref<RoundStory> story = game.GetInChildren<RoundStory>()) story->_pictures.at(story->_kept++)->sprite = picture;
}

void RoundStory::Sound(std::string name) { Sounds::Play(name); }

}  // namespace lumo::Educational
