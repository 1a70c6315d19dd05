#include "cardGames/endGame/BesideResults.h"

#include "cardGames/match/EndOfMatch.h"
#include "cardGames/match/MatchLife.h"
#include "engine/scene/Screen.h"
#include "engine/ui/CanvasGroup.h"

namespace cardGames {

namespace {

constexpr double moveTime = 0.3;
constexpr Vector2 placeInCorner{200, 264}; // from the left edge, and below the header
constexpr float scaleInCorner = 0.62F;

std::weak_ptr<Callback<>> featureVoice;
std::weak_ptr<Callback<>> playersVoice;

}

BesideResults::Voice BesideResults::Speak(Callback<> close)
{
    const auto voice = std::make_shared<Callback<>>(std::move(close));
    featureVoice = voice;
    return voice;
}

BesideResults::Voice BesideResults::SpeakOfRematch()
{
    if (const auto voice = featureVoice.lock())
        (*voice)();
    const auto voice = std::make_shared<Callback<>>();
    playersVoice = voice;
    return voice;
}

bool BesideResults::IsQuiet()
{
    return featureVoice.expired() && playersVoice.expired();
}

REGISTER_COMPONENT(StepsAside)

void StepsAside::OnCreated()
{
    BesideResults::LeftSideNeeded.Add(this, &StepsAside::MakeRoom);
    engine::Screen::OnResized().Add(this, [this] {
        if (!m_isAside)
            return;
        m_move.Stop();
        Object()->SetAnchoredPosition(Corner());
    });
}

void StepsAside::MakeRoom(bool isNeeded)
{
    m_isAside = isNeeded;
    if (!m_place)
        m_place = Object()->AnchoredPosition();
    m_move = motion::MoveAnchored(Object(), isNeeded ? Corner() : *m_place, moveTime);
    motion::Scale(Object(), isNeeded ? scaleInCorner : 1, moveTime);
}

// The anchor is the centre, so the corner's position depends on the window.
Vector2 StepsAside::Corner() const
{
    return Vector2{Object()->Parent()->Rectangle().x, 0} + placeInCorner;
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
    motion::Fade(group, isShown ? 1 : 0, moveTime);
}

}
