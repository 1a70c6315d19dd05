#pragma once

#include "rummy/models/AddOperation.h"
#include "rummy/rules/Meld.h"
#include "rummy/table/CardView.h"

namespace rummy {

class BaseTableAnimationView;
class DeadwoodView;
class MeldView;

// What the server has told of a knock and its lay-offs.
struct EndGameData {
    Card knockGinCard; // the knocker's discard
    std::vector<Meld> playerMelds;
    CardsList playerDeadwood;
    std::vector<AddOperation> playerAdds;
    std::vector<Meld> oppoMelds;
    CardsList oppoDeadwood;
    std::vector<AddOperation> oppoAdds;
    bool isGin = false;
    int oppoPositions = 1;
};

// Lays both hands open at the end of a gin round, and folds them away before the next deal.
class MeldManager final : public Component {
    COMPONENT(MeldManager)

public:
    static constexpr double delayBetweenPlayers = 0.2;
    static constexpr double delayBetweenAllMeldsAndDeadwoodPointsAppear = 0.25;

    void ArrangeMeldsSorting(bool playerKnocked);
    // Begins new data and a new sequence of steps in the table view.
    void StartNewEndGameSequence();
    void ClearAllMelds(); // forgets the views; it destroys nothing

    // Steps for the table view's sequence. Each reports itself done exactly once.
    void PlayerBuildMelds();
    void PlayerBuildLeftovers();
    void BuildPlayerAdds();
    void BuildOppoMelds();
    void BuildOppoLeftovers();
    void BuildOppoAdds();

    void FoldCards();
    void DestroyAllCards();

    EndGameData currGameEndGameData;
    bool opponentKnocked = false;

protected:
    void OnCreated() override;

private:
    // One player's part of the table.
    struct Side {
        Ref<SceneObject> meldsHolder;
        Ref<DeadwoodView> deadwood;
        std::vector<Ref<MeldView>> melds;
        bool isOpponent = false;

        static const engine::MemberLists& Members();
    };

    Ref<BaseTableAnimationView> Table() const;
    int BaseOrder(const Side& side) const;
    CardViews CardsFor(const Side& side, const CardsList& cards) const;
    void BuildMelds(Side& side, const std::vector<Meld>& melds);
    void BuildLeftovers(const Side& side, const CardsList& leftovers);
    void BuildAdds(const Side& from, const Side& onto, const std::vector<AddOperation>& adds);
    static int FoldMelds(const Side& side);
    Routine RestoreTableAfter(double seconds);

    Side m_client;
    Side m_opponent;
    TemplatePointer m_meldTemplate;
    Routine m_restoring;
};

}
