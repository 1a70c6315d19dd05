/*
 * Shares the place beside the results through a voice that its holder keeps alive, and fades
 * objects out while the melds of a knock are shown.
 */
#include "cardGames/endGame/BesideResults.h"

#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"
#include "engine/motion/Tween.h"
#include "engine/ui/CanvasGroup.h"

namespace cardGames {

namespace {

// Only a weak reference is kept, so the place becomes quiet by itself when the last copy of the
// voice is dropped.
std::weak_ptr<void> currentVoice;

}

BesideResults::Voice BesideResults::Speak()
{
    const auto voice = std::make_shared<int>();
    currentVoice = voice;
    return voice;
}

bool BesideResults::IsQuiet()
{
    return currentVoice.expired();
}

REGISTER_COMPONENT(HidesFromMelds)

void HidesFromMelds::OnCreated()
{
    MatchLife::Knocked.Add(this, [this] { Show(false); });
    MatchLife::RoundStarted.Add(this, [this] { Show(true); });
    EndOfMatch::Covering.Add(this, [this] { Show(true); });
}

void HidesFromMelds::Show(bool isShown)
{
    const auto group = Get<ui::CanvasGroup>();
    group->SetTakesInput(isShown);
    motion::Fade(group, isShown ? 1 : 0, 0.3);
}

}
