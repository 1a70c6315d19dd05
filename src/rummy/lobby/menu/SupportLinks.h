// The pages outside the game that the menus open.
#pragma once

namespace rummy {

void OpenSupportForm();
void OpenPrivacyPolicy();

// The address that the deployment's "links" hold under this name. Returns an empty text when there is none.
std::string DeployedLink(const std::string& name);

}
