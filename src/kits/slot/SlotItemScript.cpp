/*
 * Shows one symbol of a reel: the enclosing machine supplies the sprite by name, and the animator
 * plays the win.
 */
#include "kits/slot/SlotItemScript.h"

#include "kits/slot/SlotGameManager.h"

namespace kits {

REGISTER_COMPONENT(SlotItemScript)

void SlotItemScript::SetSlotItemImage(const std::string& ItemName)
{
    Get<ui::Image>()->SetSprite(Object()->GetAbove<SlotGameManager>()->SpriteByName(ItemName));
    Object()->SetName(ItemName);
}

void SlotItemScript::PlayWinAnimation()
{
    Get<motion::Animator>()->SetTrigger("PlayWin");
}

}
