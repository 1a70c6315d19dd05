// What a host can offer its features beyond what they ask for at present. Like the other adapters, these log
// an error for an operation that the host doesn't override.
#pragma once

#include "features/framework/host/GameAdapters.h"
#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

template <class Result = void>
Result ReportMissing(std::string_view method)
{
    TollgroveLogger::ErrorFormat("The host has no {0}.", method);
    return Result();
}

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
    virtual ExtendedUserData GetExtendedUserData()
    {
        return ReportMissing<ExtendedUserData>("GetExtendedUserData");
    }
    virtual void HideLobby() { ReportMissing("HideLobby"); }
    virtual void ShowLobby() { ReportMissing("ShowLobby"); }
};

// Plays sounds of the host by their names.
class IExtendedSoundsAdapter : public ISoundsGameAdapter {
public:
    virtual void PlaySound(const std::string& /*soundName*/, bool /*loop*/) { ReportMissing("PlaySound"); }
    virtual void StopSound(const std::string& /*soundName*/) { ReportMissing("StopSound"); }
};

class IExtendedIMSAdapter : public IIMSGameAdapter {
public:
    using Zones = std::vector<IMSInteractionZone>;
    using OptionalZone = std::optional<IMSInteractionZone>;

    virtual Zones GetBannersByLocation(const std::string& /*location*/)
    {
        return ReportMissing<Zones>("GetBannersByLocation");
    }
    virtual OptionalZone GetBannerByLocationAndIndex(const std::string& /*location*/, int /*index*/)
    {
        return ReportMissing<OptionalZone>("GetBannerByLocationAndIndex");
    }
    // These carry out the zone's action with its value at the index. The task ends when it has succeeded.
    virtual Task<> BuyPackageOfZone(IMSInteractionZone /*zone*/, int /*actionParamIndex*/)
    {
        ReportMissing("BuyPackageOfZone");
        co_return;
    }
    virtual Task<> ClaimBonus(IMSInteractionZone /*zone*/, int /*actionParamIndex*/)
    {
        ReportMissing("ClaimBonus");
        co_return;
    }
};

}
