/*
 * Lets a popup end with exactly one answer, told only after the closing clip has run. A button,
 * the back key and other code all come to Close, which keeps the answer and starts the clip. The
 * clip then calls End, which destroys the object and raises OnClosed.
 */
#include "app/proving/ProvingPopup.h"

#include "engine/motion/Animator.h"
#include "engine/scene/Members.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "engine/ui/LabelBase.h"

namespace app::proving {

using namespace engine;

REGISTER_COMPONENT(ProvingPopup)

void ProvingPopup::Describe(Members<ProvingPopup>& members)
{
    members.Field("panel", &ProvingPopup::m_panel)
        .Field("animator", &ProvingPopup::m_animator)
        .Operation("Close", &ProvingPopup::Close)
        .Operation("Choose", &ProvingPopup::Choose)
        .Operation("End", &ProvingPopup::End);
}

void ProvingPopup::OnCreated()
{
    if (auto input = ui::Input::Instance())
        input->OnBack.Add(this, &ProvingPopup::Leave);
}

void ProvingPopup::Leave()
{
    Close("");
}

void ProvingPopup::Close(const std::string& answer)
{
    // The first answer counts. A second click or the back key during the clip neither changes it
    // nor starts the clip again.
    if (m_answer)
        return;
    m_answer = answer;
    m_animator->SetTrigger("close");
}

void ProvingPopup::Choose(Ref<ui::Button> button)
{
    Close(button->Object()->GetBelow<ui::LabelBase>()->Text());
}

void ProvingPopup::End()
{
    Object()->Destroy();
    OnClosed.Raise(m_answer.value_or(""));
}

}
