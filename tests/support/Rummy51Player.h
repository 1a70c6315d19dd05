#pragma once

#include "support/TablePlayer.h"

#include "rummy/table/rummy51/Rummy51MeldView.h"

// Plays Rummy 51. Melds on the table are named by the server's ids. By itself it plays as the server's bot
// would in its seat.
class Rummy51Player final : public TablePlayer {
public:
    using Slot = rummy::AddToMeldMode;
    using TablePlayer::TablePlayer;

    // Taps these cards, after dragging them into this order if the hand has them in another.
    rummy::CardViews Select(std::string_view cards);
    void Lay(std::string_view cards, By by = By::Drag);
    void Put(std::string_view card, const std::string& meldId, Slot slot, By by = By::Drag);
    void Undo();
    Turn PlayMove() override;

    std::string Melds() const; // as on the screen, the player's row first: "5H6H7H KSKHKD | 2C3C4C"
    std::string Selected() const;
    engine::Ref<rummy::Rummy51MeldView> MeldView(const std::string& meldId) const;
    engine::Vector2 MeldAreaPoint() const;
    void ExpectScreenEqualsServer() override;
    void ExpectMeldsEqualServer() const;

private:
    bool IsTableBusy() const override;
};

// The fixture of the scenarios at the Rummy 51 table.
class Rummy51 : public Scenario {
protected:
    using Scenario::Scenario;
    using Turn = TablePlayer::Turn;
    using By = TablePlayer::By;
    using Slot = Rummy51Player::Slot;

    Rummy51Player m_player{m_game};
};
