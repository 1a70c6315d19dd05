// The rows and the header of the social popup's lists.
#pragma once

#include "common/goods/IMSGoodsList.h"
#include "common/platform/signIn/FacebookData.h"
#include "foundation/Callback.h"

namespace engine::ui {
class Toggle;
}

namespace cardGames {

// A friend who can be sent a gift. A click selects or deselects them.
class FBFriendItemView final : public Component {
    COMPONENT(FBFriendItemView)

public:
    void SetDataView(std::shared_ptr<FacebookData> fbData, Callback<> onItemSelectionChange);
    void OnClick();
    void ChangeSelectionIndication();

private:
    std::shared_ptr<FacebookData> m_data;
    Callback<> m_onItemChange;
};

// A gift that waits to be collected.
class FBGiftItemView final : public Component {
    COMPONENT(FBGiftItemView)

public:
    void SetData(std::shared_ptr<FBRequestData> fbGiftData, const IMSGoodsList& prize);
    void ShowWaiting(bool isWaiting);

    const std::shared_ptr<FBRequestData>& Gift() const { return m_gift; }
    Ref<SceneObject> CoinIcon() const { return Need("Prize"); }

private:
    std::shared_ptr<FBRequestData> m_gift;
};

// The frame of a list: an action button, the message for an empty list, and optionally a name filter with a
// select-all switch. Its template connects the controls to the popup.
class FBListFilterView final : public Component {
    COMPONENT(FBListFilterView)

public:
    Ref<SceneObject> ClearRows(); // returns their parent
    void ShowEmptyMessage(bool show);
    void ShowHideActionButton(bool show) { m_button->Object()->SetActive(show); }
    void ShowWaiting(bool isWaiting);
    void ChangeSelectAllIndication(bool selected);

    const Ref<ui::Button>& ActionButton() const { return m_button; }

private:
    Ref<ui::Button> m_button;
    Ref<SceneObject> m_rows;
    Ref<SceneObject> m_list;
    Ref<SceneObject> m_emptyMessageHolder;
    Ref<ui::Toggle> m_selectAll;
};

}
