#pragma once

#include "dormant/cardGames/topicals/Topical.h"

#include "engine/scene/Instance.h"
#include "foundation/BalanceHold.h"
#include "foundation/RequestSignature.h"

namespace rummy {

// Claims the prizes of the topical event in its older form. The game's own server runs the present one alone,
// so nothing in the game creates this controller or its event.
class TopicalsController final : public Component, public SingleInstance<TopicalsController> {
    COMPONENT(TopicalsController)

public:
    std::shared_ptr<Topical> activeTopical; // or null

    struct Prize {
        std::shared_ptr<const IMSGoodsList> goods;
        BalanceHold won;
    };
    // Gets nullopt after a failure, of which the player has been told.
    using Claimed = std::function<void(const std::optional<Prize>& prize)>;
    void ClaimTopicalReward(const Claimed& claimed); // the full chest; the reply names the next one
    void ClaimProgressBarReward(int id, const Claimed& claimed);

    bool userSawCurrentChestInPopup = true; // a wheel has revealed it

private:
    using Update = void (*)(const Json& reply, Topical& topical);
    void Claim(RequestSignature request, const char* goodsKey, Update update, const Claimed& claimed);
};

}
