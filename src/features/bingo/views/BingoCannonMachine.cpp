/*
 * Plays the show of a draw. Balls and bombs become one list of shots, which is shuffled and fired
 * one by one into a centred row while earlier balls are still in the air. When the cannon has
 * left, the balls are destroyed and the container is hidden, ready for the next draw.
 */
#include "features/bingo/views/BingoCannonMachine.h"

#include "engine/data/Random.h"

namespace features::bingo {

REGISTER_COMPONENT(BingoCannonMachine, m_container, m_tilesContainer, m_spawnPosition, m_cannonAnim,
                   m_bingoBallTemplate)

namespace {

constexpr double betweenBallsDelay = 0.2;
constexpr double ballFlightDuration = 0.5;
constexpr double afterCannonExitDelay = 0.6;
constexpr float spacing = 104;
constexpr float arcHeight = 260;

struct Shot {
    SpritePointer sprite;
    int number; // 0 for a bomb
};

}

Task<> BingoCannonMachine::ShowBallsDrawn(std::vector<int> balls, std::vector<int> bombs)
{
    std::vector<Shot> shots;
    for (const int ball : balls)
        shots.push_back({m_bingo->GetCannonTileSprite(int(shots.size())), ball});
    for (const int bomb : bombs)
        shots.push_back({m_bingo->GetBombSprite(bomb), 0});
    engine::data::Random::Shared().Shuffle(shots);

    m_container->SetActive(true);
    co_await PlayState(m_cannonAnim, "EnterCannon");
    // Centres the row on 0: three shots land at -104, 0 and 104.
    float x = -spacing * float(shots.size() - 1) / 2;
    for (const Shot& shot : shots) {
        const auto ball = m_bingoBallTemplate->Make(m_tilesContainer);
        if (shot.sprite)
            ball->Need<ui::Image>("Face")->SetSprite(shot.sprite);
        ball->Need("Number")->SetActive(shot.number > 0);
        ball->Need<ui::Label>("Number/Text")->SetText(std::to_string(shot.number));
        // Isn't awaited, so the next shot follows after 0.2 seconds although a flight takes 0.5.
        Launch(ball, {x, 0});
        m_cannonAnim->Play("Fire", 0);
        x += spacing;
        co_await engine::Seconds(betweenBallsDelay);
    }
    // Gives the last ball its whole flight before the cannon leaves.
    co_await engine::Seconds(ballFlightDuration);
    co_await PlayState(m_cannonAnim, "ExitCannon");
    co_await engine::Seconds(afterCannonExitDelay);
    for (const auto& ball : m_tilesContainer->Children())
        ball->Destroy();
    m_container->SetActive(false);
}

Task<> BingoCannonMachine::Launch(Ref<SceneObject> ball, Vector2 target)
{
    ball->SetPosition(m_spawnPosition->Position());
    const auto anim = ball->Need<motion::Animator>("");
    anim->Play("Launch", 0);
    const Vector3 start = ball->Position();
    const Vector3 end = m_tilesContainer->ToWorld({target.x, target.y, 0});
    const Vector3 rise{0, arcHeight, 0};
    // The path bends through a point 260 above the muzzle and one 156 above the target, so the
    // ball comes down onto its place from above.
    co_await motion::Follow(ball, {start + rise, end + rise * 0.6F, end}, ballFlightDuration,
                            motion::Course::Bezier)
        .Ease(motion::Ease::OutQuad);
    m_bingo->BaseFeature()->PlaySound("bingo_receive_tile");
    anim->Play("Impact", 0);
}

}
