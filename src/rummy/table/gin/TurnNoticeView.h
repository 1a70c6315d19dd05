#pragma once

namespace rummy {

class PassKnockButtonView;

// The line under the piles that says what the table is waiting for, and the light on the stock when that is a
// draw.
class TurnNoticeView final : public Component {
    COMPONENT(TurnNoticeView)

protected:
    void OnFrame() override;

private:
    // Returns nullopt while a move is on its way, when the line stays as it is.
    std::optional<std::string_view> Notice() const;

    Ref<ui::LabelBase> m_text;
    Ref<PassKnockButtonView> m_knockButton;
};

}
