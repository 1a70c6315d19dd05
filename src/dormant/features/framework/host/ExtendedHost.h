// What a host can offer its features beyond what they ask for at present. Like the other adapters, these log
// an error for an operation that the host doesn't override.
#pragma once

#include "features/framework/host/GameAdapters.h"

namespace features::framework {

class IExtendedPopupAdapter : public IPopupGameAdapter {
public:
    // Shows the content inside a popup of the host, and not as a screen of its own.
    virtual Task<Ref<ITollgrovePopupRef>> ShowPopup(TemplatePointer content,
                                                    TollgrovePopupAddMode addMode) = 0;
};

// A popup with a title.
class ITitledPopupRef : public ITollgrovePopupRef {
public:
    virtual void SetTitle(const std::string& titleText) = 0;
    virtual void SetCloseButtonState(bool isShown) = 0;
};

struct ExtendedUserData : TollgroveFeatureUserData {
    std::string nickname;
    bool allowedToPurchase = false;
    int64_t coinsBalance = 0;
    int daysSinceReg = 0;
    bool isPaying = false; // or has paid before
};

class IExtendedGeneralAdapter : public IGeneralGameAdapter {
public:
    virtual ExtendedUserData GetExtendedUserData();
    virtual void HideLobby();
    virtual void ShowLobby();
};

// Plays sounds of the host by their names.
class IExtendedSoundsAdapter : public ISoundsGameAdapter {
public:
    virtual void PlaySound(const std::string& soundName, bool loop);
    virtual void StopSound(const std::string& soundName);
};

class IExtendedIMSAdapter : public IIMSGameAdapter {
public:
    virtual std::vector<IMSInteractionZone> GetBannersByLocation(const std::string& location);
    virtual std::optional<IMSInteractionZone> GetBannerByLocationAndIndex(const std::string& location,
                                                                          int index);
    // These carry out the zone's action with its value at the index. The task ends when it has succeeded.
    virtual Task<> BuyPackageOfZone(IMSInteractionZone zone, int actionParamIndex);
    virtual Task<> ClaimBonus(IMSInteractionZone zone, int actionParamIndex);
};

}
