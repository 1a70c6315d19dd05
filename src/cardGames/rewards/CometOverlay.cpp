/*
 * Runs one flight of comets per overlay. FlyComets works out the way and starts Launch, which
 * sends the comets off one by one while CountUp releases the held balance alongside. Land counts
 * the arrivals, and the last one starts End, which lets the trails fade, hides the overlay and
 * then calls the completion callback. The number of comets, the animator and that callback are
 * kept in members, because they are needed after the flight has been handed on.
 */
#include "cardGames/rewards/CometOverlay.h"

#include "cardGames/lobby/HeaderAbovePopups.h"
#include "cardGames/popups/OverlaysManager.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "engine/data/Numbers.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Emitter.h"

namespace cardGames {

REGISTER_COMPONENT(CometOverlay, m_gemBoxContainer, m_raycastBlocker)

namespace {

constexpr double cometTrailDelay = 0.5; // from the last landing to the end
constexpr float updateRate = 0.1F;      // of the text

}

CometOverlay::Flight CometOverlay::ToCoinBox()
{
    const auto counter = BalanceCoinTextbox::Shown(BalanceCoinTextbox::BalanceType::Coins);
    return {
        .cometPrefab = Template::Find("rewards/CoinComet"),
        .numObjects = 5,
        .targetObject = counter ? counter->CoinBoxTarget() : nullptr,
        .betweenItemsDelay = 0.15F,
        .flightTime = 0.75F,
        .animationController = counter ? counter->CoinBoxAnimator() : nullptr,
        .cometScaleFactor = 2,
        .cometScaleTiming = 0.2F,
        .cometScaleDelay = 0.3F,
    };
}

CometOverlay::Flight CometOverlay::ToGemBox()
{
    Flight flight = ToCoinBox();
    const auto counter = BalanceCoinTextbox::Shown(BalanceCoinTextbox::BalanceType::Gems);
    flight.cometPrefab = Template::Find("rewards/GemComet");
    flight.targetObject = counter ? counter->CoinBoxTarget() : nullptr;
    // Land takes a missing animator as a sign to play neither the bump nor the landing sound, so
    // gems arrive silently.
    flight.animationController = nullptr;
    return flight;
}

Ref<CometOverlay> CometOverlay::Open(OverlayClosedDelegate closed, bool showGems, bool showBox,
                                     Vector2 gemBoxOffset)
{
    const auto overlay = OverlaysManager::Instance()->Show<CometOverlay>(true, std::move(closed));
    // Only one box is prepared: the overlay's own for gems, or else the header's for coins.
    // Without `showBox` the header is left as it is, whatever `showGems` says.
    if (overlay && showBox && showGems)
        overlay->ShowGemBox(gemBoxOffset);
    else if (showBox)
        HeaderAbovePopups::Raise(BalanceCoinTextbox::BalanceType::Coins);
    return overlay;
}

void CometOverlay::FlyStandardCoins(const Ref<SceneObject>& startPoint, BalanceHold credited,
                                    std::function<void()> done)
{
    Flight flight = ToCoinBox();
    flight.startObject = startPoint;
    flight.held = credited.TakeAll();
    flight.pathPoints = {{0.6F, 0.3F}};
    flight.cometsFlightDone = std::move(done);
    // Without a target, `done` runs before this method returns; otherwise it comes from End, after
    // the overlay has been hidden.
    if (flight.targetObject)
        Open()->FlyComets(std::move(flight));
    else if (flight.cometsFlightDone)
        flight.cometsFlightDone();
}

void CometOverlay::Close()
{
    // Kept in a local because it is still needed after the base class has closed the overlay.
    const auto manager = m_manager;
    OverlayBase::Close();
    // Another flight may go on.
    if (!manager->GetActiveOverlay<CometOverlay>())
        HeaderAbovePopups::LowerAll();
}

void CometOverlay::ShowGemBox(Vector2 offset)
{
    // The offset is added to the present position, so a second call would move the box further.
    m_gemBoxContainer->SetPosition(m_gemBoxContainer->Position() + Vector3(offset));
    m_gemBoxContainer->SetActive(true);
}

void CometOverlay::BlockRaycasts()
{
    m_raycastBlocker->SetActive(true);
}

void CometOverlay::FlyComets(Flight flight)
{
    // These are taken out before the flight is moved into Launch. The counter of landings is not
    // reset here, so an overlay can serve one flight only.
    m_numComets = flight.numObjects;
    m_animator = flight.animationController;
    m_cometsFlightDone = std::move(flight.cometsFlightDone);

    std::vector<Vector3> way{flight.startObject ? flight.startObject->Position() : Vector3()};
    // Path points are scaled by half the screen: at 1000 by 800, the point (0.8, 0.4) becomes
    // (400, 160).
    const Vector2 half = engine::Screen::Size() * 0.5F;
    for (const Vector2 point : flight.pathPoints)
        way.emplace_back(point * half);
    // A target is required, so callers check for it first. Its position is read once, and comets
    // do not follow a box that moves later.
    way.push_back(flight.targetObject->Position());
    Launch(std::move(flight), std::move(way));
}

// Takes both arguments by value, since the routine goes on after FlyComets has returned.
Routine CometOverlay::Launch(Flight flight, std::vector<Vector3> way)
{
    co_await Seconds(flight.initialDelay);
    CardGamesSoundsController::Instance()->coinsTrail();
    // Not awaited, so it runs beside the launches. Its delay is one flight time, which is when the
    // first comet lands, and its length is the span from the first landing to the last: 5 comets
    // at 0.15 seconds give 0.6.
    CountUp(std::exchange(flight.held, {}), flight.betweenItemsDelay * float(m_numComets - 1),
            flight.flightTime);

    const std::vector<Vector3> rest(way.begin() + 1, way.end());
    for (int i = 0; i < m_numComets; ++i) {
        const Ref<SceneObject> comet = flight.cometPrefab->Make(Object());
        if (flight.cometsInstantiated)
            flight.cometsInstantiated(comet);
        comet->SetPosition(way.front());
        const auto land = [this, comet] { Land(comet); };
        motion::Follow(comet, rest, flight.flightTime).Ease(motion::Ease::InQuad).Then(this, land);
        // Half of the scale time goes to growing and half to shrinking. With the values of
        // ToCoinBox, the body doubles between 0.3 and 0.4 seconds and is back at its size by 0.5,
        // before the landing at 0.75.
        if (const auto body = comet->Find("Comet"); body && flight.cometScaleFactor != 1)
            motion::Sequence(this)
                .Delay(flight.cometScaleDelay)
                .Append(motion::Scale(body, flight.cometScaleFactor, flight.cometScaleTiming / 2)
                            .Ease(motion::Ease::Linear))
                .Append(motion::Scale(body, 1, flight.cometScaleTiming / 2))
                .Play();
        co_await Seconds(flight.betweenItemsDelay);
    }
    // Without comets there is no landing to start End, so the overlay would stay open.
    if (m_numComets <= 0)
        End();
}

Routine CometOverlay::CountUp(BalanceHold held, float totalTime, float delay)
{
    co_await Seconds(delay);
    // At least one step, so a single comet, with a span of 0, releases everything at once.
    // Division drops remainders, which the final TakeAll makes up for: 100 coins over 0.6 seconds
    // make 6 steps, five of 16 and a last one of 20.
    const auto steps = std::max<int64_t>(1, int64_t(engine::data::RoundHalfEven(totalTime / updateRate)));
    const int64_t coins = held.Coins() / steps;
    const int64_t gems = held.Gems() / steps;
    for (int64_t step = 1; step < steps; ++step) {
        held.Split(coins, gems);
        co_await Seconds(updateRate);
    }
    held.TakeAll();
}

void CometOverlay::Land(const Ref<SceneObject>& comet)
{
    if (m_animator) {
        CardGamesSoundsController::Instance()->coinsBalance();
        m_animator->SetTrigger("play");
    }
    // Its trail fades out, and is destroyed with the overlay.
    for (const auto& part : comet->Children()) {
        if (const auto trail = part->Get<ui::Emitter>())
            trail->Stop();
        else
            part->Destroy();
    }
    // Compared with the number launched, so End starts once, at the last landing.
    if (++m_cometReachEndCounter == m_numComets)
        End();
}

Routine CometOverlay::End()
{
    co_await Seconds(cometTrailDelay);
    // Taken out of the member first, so that the call after HideThis does not depend on the
    // overlay's state.
    const auto done = std::exchange(m_cometsFlightDone, {});
    HideThis();
    if (done)
        done();
}

}
