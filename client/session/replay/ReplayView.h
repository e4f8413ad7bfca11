#pragma once

/// After a seek or a change of view, the match is seen at another time or through other eyes, and no reaction has told anybody.
namespace ReplayView {

/// Everything is drawn anew for other eyes.
void OnViewerChanged();
/// The tree of knowledge, the buttons and the wallets read the match anew.
void RefreshHud();
/// If the viewed player has been wiped out, there is nothing more to see through those eyes: the view follows the turn from then on.
void LeaveTheFallen();

/// The camera looks at what the viewed player has never seen. Whoever leads it away lets it jump: on the way there are only clouds.
bool LooksAtClouds();
/// Then it goes to that player's home, and comes back as soon as the place can be seen, unless it has been moved meanwhile.
void LeaveClouds();

} // namespace ReplayView
