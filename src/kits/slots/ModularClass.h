#pragma once

namespace engine::content {
class Bundle;
}

namespace kits {

// What a slot machine gets from its loader. It stays when scenes change.
class ModularClass final : public Component,
                           public SingleInstance<ModularClass, engine::InstancePolicy::FirstDestroysLater> {
    COMPONENT(ModularClass)

public:
    std::shared_ptr<const engine::content::Bundle> selectedGame; // the art of the open machine, or null
    std::string accessToken;                                     // the login token

protected:
    void OnCreated() override;
};

}
