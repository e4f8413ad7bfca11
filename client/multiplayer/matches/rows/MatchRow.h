#pragma once

#include "client/assets/SpriteHandle.h"
#include "client/ui/buttons/UIBasicButton.h"
#include "client/ui/lists/IListCellNavigation.h"
#include "logic/data/TribeData.h"

class Label;

/// What the rows of matches, lobbies, searches and replays share: a sheet with a head, a name over a line and a sign, and beside
/// it perhaps an accessory with a press of its own. Their templates start from matches/rows/Row, and put their class on Sheet,
/// where it finds these parts by itself.
///
/// A pointer opens it when it lets go, unless it has moved; keys and pad open it by a click.
class MatchRow : public UIBasicButton, public IListCellNavigation {
public:
    /// Each has a colour and a sign of its own.
    enum class Look { Waiting, YourTurn, Ended, AtThisDevice };

    Ref<UIButtonBase> accessory; // a clock, a star
    FIELDS_OF_DERIVED(MatchRow, UIBasicButton, accessory | Optional())

    Ref<Label> nameLabel, infoLabel;
    Ref<Image> icon;
    Ref<Object> labelIcon; // it belongs to a tournament

    Look GetLook() const { return look; }

    Control* GetMainSelectable() override { return button(); }
    Control* GetAccessorySelectable() override;

    void OnCreated() override;
    void Dragged(const Pointer& pointer) override;
    void Exited(const Pointer& pointer) override;
    void OnDisabled() override;

protected:
    /// What a tap leads to.
    virtual void Open() = 0;

    /// Finished texts, of one line each.
    void SetTexts(std::string name, std::string line);
    void SetLook(Look look);
    /// The neutral face for no tribe.
    void LoadFaceIcon(TribeData::Type tribe = TribeData::Type::None, SkinType skin = SkinType::Default);

    /// For how long the pointer has rested on it since it went down; nothing while it does not.
    std::optional<float> HeldSeconds() const;
    /// Letting go will open nothing.
    void DropPress() { press.reset(); }

    void PointerDown(const Pointer& pointer) override;
    void PointerUp(const Pointer& pointer) override;
    void RaiseClick(const Pointer* pointer) override;
    float HoverScale() const override { return 1.03f; }

private:
    struct Press {
        Vec2 position;
        double time;
    };
    void DropPressIfMoved(Vec2 position);

    Look look = Look::Waiting;
    std::optional<std::pair<TribeData::Type, SkinType>> face;
    std::optional<Press> press;
    SpriteHandle iconSpriteHandle;
};
