// Pages in the player's browser that know who comes: the server gives a pass for each visit.
#pragma once

namespace zel::NimbrelDef {

void OpenTwitterCampaignPage();
void OpenWebStorePage();

}  // namespace zel::NimbrelDef
