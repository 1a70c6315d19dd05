#include "cardGames/rewards/CometOverlay.h"

#include "cardGames/lobby/BalanceCoinTextbox.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "engine/data/Numbers.h"
#include "engine/motion/Sequence.h"
#include "engine/scene/Members.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Emitter.h"

namespace cardGames {

REGISTER_COMPONENT(CometOverlay, m_gemBoxContainer, m_raycastBlocker)

namespace {

constexpr double COMET_TRAIL_DELAY = 0.5; // from the last landing to the end
constexpr float updateRate = 0.1F;        // of the text

}

CometOverlay::Flight CometOverlay::ToCoinBox()
{
    const auto counter = BalanceCoinTextbox::Shown(BalanceCoinTextbox::BalanceType::Coins);
    return {
        .comet_prefab = Template::Find("rewards/CoinComet"),
        .num_objects = 5,
        .target_object = counter ? counter->Coin_box_target() : nullptr,
        .between_items_delay = 0.15F,
        .flight_time = 0.75F,
        .animation_controller = counter ? counter->Coin_box_animator() : nullptr,
        .comet_scale_factor = 2,
        .comet_scale_timing = 0.2F,
        .comet_scale_delay = 0.3F,
    };
}

CometOverlay::Flight CometOverlay::ToGemBox()
{
    Flight flight = ToCoinBox();
    const auto counter = BalanceCoinTextbox::Shown(BalanceCoinTextbox::BalanceType::Gems);
    flight.comet_prefab = Template::Find("rewards/GemComet");
    flight.target_object = counter ? counter->Coin_box_target() : nullptr;
    flight.animation_controller = nullptr;
    return flight;
}

void CometOverlay::ShowGemBox(Vector2 offset)
{
    m_gemBoxContainer->SetPosition(m_gemBoxContainer->Position() + Vector3(offset));
    m_gemBoxContainer->SetActive(true);
}

void CometOverlay::BlockRaycasts()
{
    m_raycastBlocker->SetActive(true);
}

void CometOverlay::FlyComets(Flight flight)
{
    m_num_comets = flight.num_objects;
    m_animator = flight.animation_controller;
    m_comets_flight_done = std::move(flight.CometsFlightDone);

    std::vector<Vector3> way{flight.start_object ? flight.start_object->Position() : Vector3()};
    const Vector2 half = engine::Screen::Size() * 0.5F;
    for (const Vector2 point : flight.path_points)
        way.emplace_back(point * half);
    way.push_back(flight.target_object->Position());
    Launch(std::move(flight), std::move(way));
}

Routine CometOverlay::Launch(Flight flight, std::vector<Vector3> way)
{
    co_await Seconds(flight.initial_delay);
    CardGamesSoundsController::Instance()->Coins_Trail();
    CountUp(std::exchange(flight.held, {}), flight.between_items_delay * float(m_num_comets - 1),
            flight.flight_time);

    const std::vector<Vector3> rest(way.begin() + 1, way.end());
    for (int i = 0; i < m_num_comets; ++i) {
        const Ref<SceneObject> comet = flight.comet_prefab->Make(Object());
        if (flight.cometsInstantiated)
            flight.cometsInstantiated(comet);
        comet->SetPosition(way.front());
        const auto land = [this, comet] { Land(comet); };
        motion::Follow(comet, rest, flight.flight_time).Ease(motion::Ease::InQuad).Then(this, land);
        if (const auto body = comet->Find("Comet"); body && flight.comet_scale_factor != 1)
            motion::Sequence(this)
                .Delay(flight.comet_scale_delay)
                .Append(motion::Scale(body, flight.comet_scale_factor, flight.comet_scale_timing / 2)
                            .Ease(motion::Ease::Linear))
                .Append(motion::Scale(body, 1, flight.comet_scale_timing / 2))
                .Play();
        co_await Seconds(flight.between_items_delay);
    }
    if (m_num_comets <= 0)
        End();
}

Routine CometOverlay::CountUp(BalanceHold held, float totalTime, float delay)
{
    co_await Seconds(delay);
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
        CardGamesSoundsController::Instance()->Coins_Balance();
        m_animator->SetTrigger("play");
    }
    // Its trail fades out, and is destroyed with the overlay.
    for (const auto& part : comet->Children()) {
        if (const auto trail = part->Get<ui::Emitter>())
            trail->Stop();
        else
            part->Destroy();
    }
    if (++m_comet_reach_end_counter == m_num_comets)
        End();
}

Routine CometOverlay::End()
{
    co_await Seconds(COMET_TRAIL_DELAY);
    const auto done = std::exchange(m_comets_flight_done, {});
    HideThis();
    if (done)
        done();
}

}
