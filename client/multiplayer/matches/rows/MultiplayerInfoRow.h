#pragma once

#include "stage/canvas/text/Label.h"

class FaceView;

/// A message in a list: a heading over a sentence, whose links can be clicked. Its template is matches/rows/Info.
class MultiplayerInfoRow final : public Kind<MultiplayerInfoRow> {
public:
    using LinkCallback = std::function<void(const std::string& id, const std::string& text)>;

    Ref<Label> header, description;
    Ref<Object> picture;
    Ref<FaceView> face;
    FIELDS_OF(MultiplayerInfoRow, header, description, picture, face)

    /// Finished texts. What is empty takes no room.
    void SetTexts(std::string heading, std::string sentence);
    /// Under the greeting of the player.
    void Greet(std::string sentence);
    /// In a list that stays empty, so with the player's face, too.
    void GreetAlone(std::string sentence);

    const LinkCallback& DescriptionLinkCallback() const { return descriptionLinkCallback; }
    /// With an empty one the links do nothing.
    void SetDescriptionLinkCallback(LinkCallback callback);

private:
    LinkCallback descriptionLinkCallback;
};
