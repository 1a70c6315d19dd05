/*
 * Fills the rows for friends and gifts and switches the parts of the list frame around them. A row
 * keeps a shared pointer to its data, so a selection made in a friend's row is visible to whoever
 * else holds that data. Pictures are requested with the row as owner and are set when they arrive.
 */
#include "cardGames/social/FriendViews.h"

#include "common/base/TextBidiHelper.h"
#include "common/goods/GoodsText.h"
#include "common/platform/signIn/FacebookController.h"
#include "engine/ui/Toggle.h"
#include "foundation/Wording.h"

namespace cardGames {

namespace {

constexpr int pictureSize = 300;

void ShowName(const Component& row, const std::string& name)
{
    const auto label = row.Need<ui::Label>("Name");
    label->SetText(name);
    TextBidiHelper::MakeRTL(label);
}

// The silhouette stays if there is no picture.
FacebookController::UserPicCallback PictureSetter(const Component& row)
{
    return [image = row.Need<ui::Image>("Portrait/Mask/Picture")](const SpritePointer& picture) {
        if (picture)
            image->SetSprite(picture);
    };
}

// The caption and the working sign replace each other, and the button takes no clicks while the
// sign is shown.
void ShowWorking(const Ref<ui::Button>& button, bool isWorking)
{
    button->SetInteractable(!isWorking);
    button->Need("Caption")->SetActive(!isWorking);
    button->Need("Working")->SetActive(isWorking);
}

}

// --- a friend

REGISTER_COMPONENT(FBFriendItemView, OnClick)

void FBFriendItemView::SetDataView(std::shared_ptr<FacebookData> fbData, Callback<> onItemSelectionChange)
{
    m_data = std::move(fbData);
    m_onItemChange = std::move(onItemSelectionChange);
    ShowName(*this, m_data->FullName());
    const auto network = FacebookController::Instance();
    // A friend who comes with a picture address is loaded from it; the others are looked up by
    // user id.
    if (m_data->imageUrl.empty())
        network->GetUserPicture(m_data->userId, pictureSize, pictureSize, false, this, PictureSetter(*this));
    else
        network->GetInviteFriendPicture(m_data->userId, m_data->imageUrl, this, PictureSetter(*this));
    ChangeSelectionIndication();
}

void FBFriendItemView::OnClick()
{
    // The data changes first, so that the tick and the listener both see the new state.
    m_data->selected = !m_data->selected;
    ChangeSelectionIndication();
    m_onItemChange();
}

// Only repaints from the data and does not call m_onItemChange, so it can follow a change of the
// selection made elsewhere.
void FBFriendItemView::ChangeSelectionIndication()
{
    Need("Box/Tick")->SetActive(m_data->selected);
}

// --- a gift

REGISTER_COMPONENT(FBGiftItemView)

void FBGiftItemView::SetData(std::shared_ptr<FBRequestData> fbGiftData, const IMSGoodsList& prize)
{
    m_gift = std::move(fbGiftData);
    ShowName(*this, m_gift->senderName);
    Need<ui::Label>("Message")->SetText(m_gift->message);
    Need<ui::Label>("Time")->SetText(wording::DateAndTime(m_gift->createTime));
    Need<ui::LabelBase>("Prize")->SetText(GoodsText::OfPrize(prize));
    FacebookController::Instance()->GetUserPicture(m_gift->senderId, pictureSize, pictureSize, true, this,
                                                   PictureSetter(*this));
}

void FBGiftItemView::ShowWaiting(bool isWaiting)
{
    ShowWorking(Need<ui::Button>("Collect"), isWaiting);
}

// --- the frame of a list

REGISTER_COMPONENT(FBListFilterView, m_button, m_rows, m_list, m_emptyMessageHolder, m_selectAll)

Ref<SceneObject> FBListFilterView::ClearRows()
{
    // Destroys the rows but keeps their parent, which is returned so that new rows can be placed
    // in it.
    for (const auto& row : m_rows->Children())
        row->Destroy();
    return m_rows;
}

void FBListFilterView::ShowEmptyMessage(bool show)
{
    // Exactly one of the two is active after each call.
    m_emptyMessageHolder->SetActive(show);
    m_list->SetActive(!show);
}

void FBListFilterView::ShowWaiting(bool isWaiting)
{
    ShowWorking(m_button, isWaiting);
}

void FBListFilterView::ChangeSelectAllIndication(bool selected)
{
    // Set silently, so that showing the state is not taken for a click by the player.
    m_selectAll->SetSilently(selected);
}

}
