/*
 * Gives a symbol its picture and starts its win animation; the sprite comes from the
 * SlotGameManager above it, so the item needs its parent first.
 */
#include "kits/slots/SlotItemScript.h"

#include "kits/slots/SlotGameManager.h"

namespace kits {

REGISTER_COMPONENT(SlotItemScript)

void SlotItemScript::SetSlotItemImage(const std::string& itemName)
{
    Get<ui::Image>()->SetSprite(Object()->GetAbove<SlotGameManager>()->SpriteByName(itemName));
    Object()->SetName(itemName);
}

void SlotItemScript::PlayWinAnimation()
{
    Get<motion::Animator>()->SetTrigger("PlayWin");
}

}
