/*
 * Writes a value into an object's labels; where both kinds exist, the rich one is written only if
 * the coin is wanted.
 */
#include "common/base/ViewUtils.h"

#include "engine/ui/Label.h"

namespace common {

void AssetBundleUtils::SetTextForTransform(const Ref<SceneObject>& node, const std::string& value,
                                           bool withCoinSymbol)
{
    if (!node)
        return;
    const auto plain = node->Get<ui::Label>();
    const auto rich = node->Get<ui::RichLabel>();
    if (plain)
        plain->SetText(value);
    if (rich && (withCoinSymbol || !plain))
        rich->SetText(withCoinSymbol ? "<sprite=coin>" + value : value);
}

}
