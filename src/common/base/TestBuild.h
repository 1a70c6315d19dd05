#pragma once

namespace common {

// Whether this is a build for testers. Tools that act on other players' accounts exist only there.
bool IsTestBuild();

}
