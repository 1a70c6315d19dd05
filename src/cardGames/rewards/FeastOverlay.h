#pragma once

#include "cardGames/popups/OverlayBase.h"
#include "cardGames/services/CardGamesSoundsController.h"
#include "common/goods/IMSGoodsList.h"
#include "engine/scene/Routine.h"
#include "foundation/BalanceHold.h"

namespace common {
class GoodsListView;
}

namespace cardGames {

// The village celebrates a season's grand prize. The goods arrive on the table one by one, and fly to their
// counters when the player collects them. No other prize is celebrated like this.
//
//     const BalanceHold credited = Balances::Credit(*reply.goods);
//     FeastOverlay::Open(*reply.goods, credited, "The album is complete!", {this, &Album::OpenNext});
class FeastOverlay final : public OverlayBase {
    COMPONENT(FeastOverlay)

public:
    // The goods belong to the player already. `credited` keeps their coins and gems out of the header until
    // they have flown. `done` comes in any case.
    static void Open(const IMSGoodsList& goods, BalanceHold credited, const std::string& occasion,
                     Callback<> done = {});

    void Init(const IMSGoodsList& goods, const BalanceHold& credited, const std::string& occasion);
    void Show(OverlaysManager* manager, OverlayClosedDelegate closed) override;

    void Hurry();   // puts all goods on the table at once
    void Collect(); // the same before they are all there

private:
    void NameItem(const Ref<SceneObject>& cell, int index);
    Routine Serve();
    void Place(const Ref<SceneObject>& good);
    void EndServing();
    Routine FlyAway();
    void Fly(const Ref<SceneObject>& good, GoodsListType kind);
    void FlyToCounter(const Ref<SceneObject>& good, bool areGems);
    void Landed() { --m_flying; }

    Ref<ui::LabelBase> m_occasion;
    Ref<SceneObject> m_table; // the goods lie there
    Ref<SceneObject> m_tray;
    TemplatePointer m_itemName;
    Ref<SceneObject> m_coinCounter;
    Ref<SceneObject> m_gemCounter;
    Ref<SceneObject> m_portrait; // gets everything that has no counter
    Ref<SceneObject> m_collectButton;

    Ref<GoodsListView> m_goods;
    BalanceHold m_credited;
    CardGamesSoundsController::ScreenMusic m_music;
    Routine m_serving;
    Routine m_leaving;
    size_t m_placed = 0;
    int m_flying = 0;
};

}
