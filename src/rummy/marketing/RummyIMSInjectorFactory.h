#pragma once

#include "cardGames/marketing/banners/IMSInjectorFactory.h"

namespace rummy {

// Adds the injectors of the promotional rooms, and holds the logos of offered tables.
class RummyIMSInjectorFactory final : public IMSInjectorFactory {
    COMPONENT(RummyIMSInjectorFactory)

public:
    static Ref<RummyIMSInjectorFactory> Instance()
    {
        return IMSInjectorFactory::Instance().As<RummyIMSInjectorFactory>();
    }

    InjectorPointer CreateByTemplate(const std::string& templateName) const override;
    InjectorPointer CreateByLocation(const std::string& locationName) const override;

    std::map<std::string, SpritePointer> dictLogos; // by variant and sub-variant: "RegularTurbo"
    std::vector<SpritePointer> gameLogosOnVariantTables;
};

}
