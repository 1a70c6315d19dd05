#pragma once

#include "common/marketing/IMSPODynamicContent.h"
#include "common/marketing/MarketingData.h"
#include "common/popups/PopupManager.h"

namespace common {
class IMSLoader;
}

namespace cardGames {

// The base of popups whose content is a downloaded bundle. It loads the bundle while the popup waits in the
// queue, shows a loader if it is late, and fills the nodes that all such content may have: "closeBtn",
// "Nickname", "TimerContainer", "UseLimitContainer" and "Sounds". A missing node is skipped, except
// that content without a close button is given one.
//
// A derived class overrides InstantiatePrefab, calls the base and fills its own nodes. Its view is the
// template marketing/offers/OfferShell with the class added.
class IMSPopup : public PopupBase {
    COMPONENT(IMSPopup)

public:
    using ZonePointer = MarketingData::ZonePointer;
    using OpenType = PopupManager::OpenType;

    // An offer that should be open can't be shown.
    static inline Event<const IMSInteractionZone&> ContentMissing;

    // Starts the download. Inside a variant room the popup has no manager and no close button.
    void Init(ZonePointer iZone, OpenType openType = OpenType::Other, bool isInVariantRoom = false);
    void Show(PopupManager* manager) override;
    void OnClose() override;
    void OnBack() override;

    const ZonePointer& Zone() const { return m_iZone; }
    bool HasContent() const { return bool(m_prefabInstance); }
    bool HasFailed() const { return m_loadingFailed; }

    // --- for content with goods panels
    static std::string CoinsText(int64_t coins); // with the coin sprite
    static PanelType GetPurchasedItemType(const IMSGoodsList& goodsList, bool shouldGoSmall);
    static int GetSmallItemsGridSize(const Ref<SceneObject>& item); // 0 if it has no small panel
    // Shows the item's panel that suits the goods, and returns it or null.
    static Ref<SceneObject> ShowPanelFor(const IMSGoodsList& goodsList, const Ref<SceneObject>& item);
    // Shows the marks of packages whose purchase counts for a feature, while one asks for purchases.
    static void SetUpBC(const std::vector<Ref<SceneObject>>& bcIndicators, bool isBCGoods);

protected:
    void OnDestroyed() override;

    void LoadContent(const std::string& source); // from the content server
    void OnAssetBundleLoaded(const TemplatePointer& loadedObj, const std::string& error);
    // Stands in for a bundle that has not arrived. Null leaves the popup without content.
    virtual TemplatePointer BuiltInContent() const { return nullptr; }
    virtual void InstantiatePrefab();

    // Makes a node's button run the action in place of earlier ones, with protection from double taps.
    Ref<ui::Button> WireButton(const Ref<SceneObject>& node, std::function<void()> action);
    // Reads the name of the first child of "Version". What it means is up to each popup.
    std::optional<float> LayoutVersion() const;
    void BcIndicatorControl(const Ref<SceneObject>& panel); // for m_dynamicContentPO
    void BcIndicatorControl() { BcIndicatorControl(Object()); }
    // Calls it now, and whenever the mark of such packages changes.
    void FollowPurchaseMark(std::function<void()> update);
    virtual void ChangeAudioOutputToCorrectMixer(const Ref<SceneObject>& root,
                                                 const std::string& targetObjectsNames, bool sfxOutput);

    ZonePointer m_iZone;
    Ref<SceneObject> m_content; // the parent of the downloaded content
    Ref<SceneObject> m_prefabInstance;
    Ref<ui::Button> m_closeButton;
    IMSPODynamicContent m_dynamicContentPO; // the entry that is being shown
    Ref<SceneObject> m_selectedPanel;
    bool m_isInVariantRoom = false;
    bool m_shouldWaitBeforeCloseButton = false; // an action opened it, so the player may still be tapping

private:
    std::string ZoneId() const { return m_iZone ? m_iZone->id : ""; }
    void OnLoadFailed(const std::string& error);
    bool IsAskedFor() const;
    Routine TellSlowLoading();
    Routine AbortLoading();
    void GiveUp();
    void HandleCloseButton();
    void HandleNickname();
    void HandleTimer();
    Routine CountDown(Ref<ui::LabelBase> text);
    void HandleUseLimit();
    void HandleSounds();
    void HandleOfferLeftCounter();

    std::string m_bundle; // its path while it is requested or in use
    TemplatePointer m_loadedObj;
    bool m_isShown = false;
    bool m_loadingFailed = false;
    Ref<IMSLoader> m_loader;
    Waiting m_waiting; // for the content
    Routine m_countdown;
};

}
