#pragma once

namespace cardGames {

// Holds the image and the text of a promotion at the table.
class PromoView final : public Component {
    COMPONENT(PromoView)

public:
    // Finds the nodes "Image" and "Text" at any depth. A missing one leaves its reference null.
    void Init();

    Ref<ui::Image> bgImage;
    Ref<ui::LabelBase> text;
};

}
