#pragma once

/// After a seek or a change of view, the match is seen at another time or through other eyes, and no reaction has told anybody.
namespace ReplayView {

/// The tree of knowledge, the buttons and the wallets read the match anew.
void RefreshHud();
/// When the camera looks at what the viewed player has never seen, it goes to that player's home.
void LeaveClouds();

} // namespace ReplayView
