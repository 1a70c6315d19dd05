#include "features/framework/util/CheatClass.h"

namespace features::framework {

namespace {

std::vector<const CheatClass*>& Registered()
{
    static std::vector<const CheatClass*> classes;
    return classes;
}

}

CheatClass::CheatClass(std::string folderName, std::vector<CheatMethod> methods)
    : folderName(std::move(folderName)), methods(std::move(methods))
{
    Registered().push_back(this);
}

const std::vector<const CheatClass*>& CheatClass::All()
{
    return Registered();
}

}
