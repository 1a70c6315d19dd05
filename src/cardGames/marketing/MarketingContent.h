#pragma once

namespace cardGames {

// The extension point through which features take part in downloaded popups and banners. These may hold no
// classes that send or buy, so a feature fills nodes of an agreed name with its own shipped views.
struct MarketingContent {
    // A popup or a banner has made its content, and is about to fill the nodes that it knows.
    static inline Event<const Ref<SceneObject>& /* root */> Placed;

    // The mark on packages whose purchase counts for a feature.
    struct PurchaseMark {
        bool isShown = false;
        SpritePointer image{}; // null keeps that of the content
    };
    static inline Event<PurchaseMark&> PurchaseMarkAsked; // the feature fills it in
    static inline Event<> PurchaseMarkChanged;
};

}
