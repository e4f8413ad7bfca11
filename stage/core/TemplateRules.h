#pragma once

#include <string>
#include <string_view>

class Component;
class Object;

/// What a room tells the reader of templates about its classes, beside their names (Know).
struct TemplateRules {
    /// A word that stands for fields which are written all the time: AddShortForm("Box", "whole", "anchorMin=0 anchorMax=1 size=0").
    static void AddShortForm(std::string_view className, std::string word, std::string_view fields);

    /// Says what cannot work in a line of a template, or nothing. It is asked when all fields are filled; the component is null for
    /// the line of the object itself.
    using Check = std::string (*)(const Object& object, const Component* component);
    static void AddCheck(Check check);
};
