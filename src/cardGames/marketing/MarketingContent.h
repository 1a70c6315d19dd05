#pragma once

namespace cardGames {

// The extension point through which features take part in downloaded popups and banners. These may hold no
// classes that send or buy, so a feature fills nodes of an agreed name with its own shipped views.
struct MarketingContent {
    // A popup or a banner has made its content, and is about to fill the nodes that it knows.
    static inline Event<const Ref<SceneObject>& /* root */> Placed;
};

}
