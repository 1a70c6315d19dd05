// What the features ask of the game that hosts them. An operation without a description in the base logs an
// error and does nothing, so a host overrides only what its features need.
#pragma once

#include "engine/sound/SoundClip.h"
#include "features/framework/comm/Command.h"
#include "features/framework/content/IMSModels.h"
#include "features/framework/goods/TollgroveGoodsList.h"
#include "features/framework/host/ContentContainers.h"
#include "features/framework/host/PopupRef.h"
#include "foundation/BalanceHold.h"
#include "foundation/Callback.h"
#include "foundation/MarketingCodes.h"

#include <optional>

namespace features::framework {

struct TollgroveFeatureUserData {
    int id = 0;
    int level = 0;
};

class IPopupGameAdapter {
public:
    virtual ~IPopupGameAdapter() = default;

    // Shows a feature's screen. The result is null if the request was dropped, for example because the
    // session ended while the screen waited behind another popup.
    virtual Task<Ref<ITollgrovePopupRef>> ShowOverlay(TemplatePointer content,
                                                      TollgrovePopupAddMode addMode) = 0;
    // The loading popup stays until every ShowLoading had its CloseLoading. The callback runs if the player
    // cancels, and has to end what is loading.
    virtual void ShowLoading(const Callback<>& cancelled);
    virtual void CloseLoading();
    virtual void ShowMessagePopup(const std::string& message);
};

class ICommsGameAdapter {
public:
    virtual ~ICommsGameAdapter() = default;

    // The command then handles the messages with its code.
    virtual void RegisterCommand(const std::shared_ptr<Command>& command);
    virtual void SendMessage(const MMessage& message);
    virtual void LockCommandQueue(QueueTypes queueType);
    virtual void UnlockCommandQueue(QueueTypes queueType);
    // Reports a feature's request that has failed.
    virtual void OnCommsError(const std::string& error);
    // Tells the player that another device has taken the session over.
    virtual void OnSessionTakenOver();
};

class IContentContainerGameAdapter {
public:
    virtual ~IContentContainerGameAdapter() = default;

    // The result is null if the host has no such container.
    template <std::derived_from<TollgroveContentContainerBase> Container>
    Task<Ref<Container>> GetContentContainer()
    {
        const auto found = co_await FindContentContainer(Container::StaticClass());
        co_return found.template As<Container>();
    }

protected:
    virtual Task<Ref<TollgroveContentContainerBase>> FindContentContainer(const engine::ClassInfo& type) = 0;
};

class ISoundsGameAdapter {
public:
    virtual ~ISoundsGameAdapter() = default;

    virtual void PlayAudioClip(const engine::sound::ClipPointer& audioClip, bool loop);
    virtual void StopAudioClip(const engine::sound::ClipPointer& audioClip);
};

class IGeneralGameAdapter {
public:
    virtual ~IGeneralGameAdapter() = default;

    virtual std::string GetLoginToken(); // changes whenever the player signs in
    virtual std::string GetSigningKey(); // for signed requests
    virtual std::string GetCdnBasePath();
    virtual TollgroveFeatureUserData GetUserData();
    virtual int GetAppStoreID() { return -1; }
    virtual void Relogin();
    // Dresses the first avatar below the object like the player.
    virtual void InitializePlayerAvatar(const Ref<SceneObject>& playerAvatarObject);
    virtual void ReportEvent(const std::string& eventName, const Json& eventData = {},
                             std::optional<int> eventId = {});
};

class IGoodsGameAdapter {
public:
    virtual ~IGoodsGameAdapter() = default;

    using CellsCreated = std::function<void(const std::vector<Ref<SceneObject>>& cells)>;

    // Creates a view for each good, below the container if there is one. The callback runs inside this call
    // and may resize the views or move them to other parents; only then do they get their scale and position.
    // The location names the place that shows the goods.
    virtual void PopulateGoods(const TollgroveGoodsList& goods, const Ref<SceneObject>& container,
                               const CellsCreated& callback, const std::string& location);
    // Credits the goods to the player. With `playAnimation` they may fly from the parent to the balances. The
    // task ends when they are credited.
    virtual Task<> OnGoodsClaimed(TollgroveGoodsList goods, Ref<SceneObject> parent, bool playAnimation);
    // The same in two steps, for goods that are shown before they fly. The host's balances show the coins and
    // gems when the hold is dropped, or has flown.
    virtual foundation::BalanceHold CreditGoods(const TollgroveGoodsList& goods);
    virtual Task<> FlyGoods(foundation::BalanceHold credited, Ref<SceneObject> parent);
};

class IIMSGameAdapter {
public:
    virtual ~IIMSGameAdapter() = default;

    virtual void TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering);
    virtual bool HasEvent(marketing::Event eventID);
    virtual void ExecuteActionByLocation(const std::string& iZoneLocation);
    // Asks the marketing server for the current offers to a player who lacks this amount.
    virtual Task<> PullIMSEvent(marketing::Event eventID, int64_t missingAmount);
    virtual void BuyPackage(const std::string& packageId);
    // Returns the price that the store will ask for, which may be in another currency.
    virtual std::string PriceOf(const std::string& packageId, const std::string& dollars);
    virtual std::optional<IMSInteractionZone> GetIZone(const std::string& iZoneKey);
};

class IAdsGameAdapter {
public:
    virtual ~IAdsGameAdapter() = default;

    virtual bool IsRewardedVideoAdAvailable(const std::string& bannerLocation);
    // The result tells whether the player has watched the video.
    virtual Task<bool> PlayRewardedVideoAd(std::string bannerLocation);
};

// The parts of the host that a feature is created with. Usually one object implements all of them.
struct GameAdapters {
    Ref<IGeneralGameAdapter> general;
    Ref<ICommsGameAdapter> comms;
    Ref<IGoodsGameAdapter> goods;
    Ref<ISoundsGameAdapter> sounds;
    Ref<IIMSGameAdapter> ims;
    Ref<IPopupGameAdapter> popup;
    Ref<IContentContainerGameAdapter> contentContainer;
    Ref<IAdsGameAdapter> ads;
};

}
