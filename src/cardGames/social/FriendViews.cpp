#include "cardGames/social/FriendViews.h"

#include "common/base/TextBidiHelper.h"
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

void ShowWorking(const Ref<ui::Button>& button, bool isWorking)
{
    button->SetInteractable(!isWorking);
    button->Need("Caption")->SetActive(!isWorking);
    button->Need("Working")->SetActive(isWorking);
}

}

// --- a friend

REGISTER_COMPONENT(FBFriendItemView, BT_Clicked)

void FBFriendItemView::SetDataView(std::shared_ptr<FacebookData> fb_data, Callback<> OnItemSelectionChange)
{
    m_data = std::move(fb_data);
    m_onItemChange = std::move(OnItemSelectionChange);
    ShowName(*this, m_data->FullName());
    const auto network = FacebookController::Instance();
    if (m_data->Image_url.empty())
        network->GetUserPicture(m_data->User_id, pictureSize, pictureSize, false, this, PictureSetter(*this));
    else
        network->GetInviteFriendPicture(m_data->User_id, m_data->Image_url, this, PictureSetter(*this));
    ChangeSelectionIndication();
}

void FBFriendItemView::BT_Clicked()
{
    m_data->Selected = !m_data->Selected;
    ChangeSelectionIndication();
    m_onItemChange();
}

void FBFriendItemView::ChangeSelectionIndication()
{
    Need("Box/Tick")->SetActive(m_data->Selected);
}

// --- a gift

REGISTER_COMPONENT(FBGiftItemView)

void FBGiftItemView::SetData(std::shared_ptr<FBRequestData> fb_gift_data, int64_t prize)
{
    m_gift = std::move(fb_gift_data);
    ShowName(*this, m_gift->Sender_name);
    Need<ui::Label>("Message")->SetText(m_gift->Message);
    Need<ui::Label>("Time")->SetText(wording::DateAndTime(m_gift->Create_time));
    Need<ui::LabelBase>("Prize")->SetText(wording::ShortCoins(prize));
    FacebookController::Instance()->GetUserPicture(m_gift->Sender_id, pictureSize, pictureSize, true, this,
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
    for (const auto& row : m_rows->Children())
        row->Destroy();
    return m_rows;
}

void FBListFilterView::ShowEmptyMessage(bool show)
{
    m_emptyMessageHolder->SetActive(show);
    m_list->SetActive(!show);
}

void FBListFilterView::ShowWaiting(bool isWaiting)
{
    ShowWorking(m_button, isWaiting);
}

void FBListFilterView::ChangeSelectAllIndication(bool selected)
{
    m_selectAll->SetSilently(selected);
}

}
