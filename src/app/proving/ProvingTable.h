/*
 * Declares the state of a gin table and the steps that change it. Most of them hang on m_turn,
 * which SetTurn writes and from which notices and lights follow. The hands themselves are not kept
 * here but in the fans of both sides. A card is an entry of m_deck until NewCard makes it a scene
 * object, which then moves between stock, fans and pile.
 */
#pragma once

#include "app/proving/ProvingCard.h"
#include "cardGames/cards/CardsList.h"
#include "engine/core/Routine.h"
#include "engine/scene/Template.h"
#include "engine/sound/SoundClip.h"

namespace engine::sound {
class AudioSource;
}
namespace engine::ui {
class LabelBase;
}

namespace app::proving {

class CardFan;
class ProvingPopup;

// The card table that proves the engine: hands of gin against a simple opponent, without a server.
// Its clip shuffles and deals, and lights up what waits for the player.
class ProvingTable final : public engine::Component {
    COMPONENT(ProvingTable)

public:
    void Sort();
    void DrawFromStock();
    void DrawFromPile();
    void Knock();
    void OpenMenu();
    void OpenChat();
    void PlaySound(engine::sound::ClipPointer clip);

protected:
    void OnFirstFrame() override;

private:
    // The values go to the animator as whole numbers and index m_notices, so a new one or another
    // order touches the clip and the texts too.
    enum Turn { Nobody, Draw, Discard, Opponent, Over };
    // What player and opponent have alike, so that dealing, scoring and speaking are written once
    // for both.
    struct Side {
        engine::Ref<CardFan> fan;
        engine::Ref<engine::motion::Animator> plate;
        engine::Ref<engine::ui::LabelBase> points;
        engine::Ref<engine::ui::LabelBase> speech;
        engine::render::SpritePointer back; // of his cards
        int score = 0;

        static void Describe(engine::Members<Side>& members);
    };

    // Called by clips.
    void CollectCards();
    void DealCard();
    void OpenPile();
    void BeginTurn();
    void PlayForPlayer(); // whose time is up

    engine::Ref<ProvingCard> NewCard(const Side& side);
    void ShowScores();
    void SetTurn(Turn turn);
    void DrawTo(const engine::Ref<ProvingCard>& card);
    void Throw(cardGames::Card card);
    void PutOnPile(const engine::Ref<ProvingCard>& card);
    void JudgeHand();
    engine::Routine PlayOpponent();
    engine::Routine EndRound(bool byPlayer);
    void NextRound();
    void Deal(const std::string& answer);
    void Say(const std::string& text);
    void Reply();
    void Speak(const Side& side, const std::string& text);
    engine::Ref<ProvingPopup> Open(std::string_view popup);
    void Play(std::string_view sound);

    // The template from which NewCard makes each card.
    engine::TemplatePointer m_card;
    Side m_player;
    Side m_opponent;
    engine::Ref<engine::SceneObject> m_stock;
    engine::Ref<engine::SceneObject> m_pile;
    engine::Ref<engine::motion::Animator> m_animator;
    engine::Ref<engine::ui::LabelBase> m_stockCount;
    engine::Ref<engine::ui::LabelBase> m_roundNumber;
    engine::Ref<engine::ui::LabelBase> m_deadwood;
    engine::Ref<engine::ui::LabelBase> m_knockFor;
    engine::Ref<engine::ui::LabelBase> m_notice;
    std::vector<std::string> m_notices; // by turn
    std::string m_knockNotice;
    std::vector<std::string> m_replies;
    std::vector<engine::Ref<engine::sound::AudioSource>> m_sounds;

    // Goes back to 1 when a match ends.
    int m_round = 1;
    int m_target = 40;           // ends the match
    cardGames::CardsList m_deck; // what is left of it
    Turn m_turn = Nobody;
    // Only grows; its remainder by the number of sources picks the one that plays.
    size_t m_nextSound = 0;
};

}
