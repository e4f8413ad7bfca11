#pragma once

#include "stage/core/Options.h"

#include <filesystem>
#include <map>

/// What the game can be told for one run, besides what every stage understands:
///
///     --server Localhost          another server, by its name or its address; None for a run without
///     --platform phone            the phone's edition, for its layout
///     --data FOLDER               another place for all that is kept: two players on one machine, a run that begins fresh
///     --config fps=30             another value for a variable of the developers (client/core/settings/Config.h)
///     --language long             another language than the player's; "long" shows whether translations will fit
///     --shots out/*-phone.png     where a script's pictures go; each one's name stands for the *
///     quennoria://opengame?id=…   what to open first (client/platform/deeplinks)
struct ClientOptions : Options {
    std::optional<std::string> server; // its address
    bool isPhone = false;
    std::filesystem::path data; // where everybody's lie when it is empty
    std::map<std::string, std::string> config;
    std::optional<std::string> language;
    std::string shots;
    std::string link;

    /// Throws std::invalid_argument with a line for the person who typed it.
    static ClientOptions Parse(const std::vector<std::string>& arguments);

    /// Where all that is kept lies. Nothing is read or written there before Apply.
    std::filesystem::path Folder() const;
    /// From here on they hold, and the player's settings are there.
    void Apply() const;
};

/// Throws the same when developers have no such variable, or no such scene for it.
void CheckVariable(const std::string& name, const std::string& value);
