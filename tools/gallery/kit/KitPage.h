#pragma once

#include "client/ui/screens/UIScreenBase.h"
#include "stage/core/Template.h"

#include <map>

struct TribeData;
class ListNotice;
class UIHorizontalList;

/// One page of "gallery kit": a list screen that fills itself with the real templates, each in all of its states.
class KitPage final : public Kind<KitPage, UIScreenBase> {
public:
    struct Entry {
        const char* name;
        Screens screen;
        void (*fill)(KitPage&);
    };
    static const std::vector<Entry>& All();
    /// What the controls have last told, by their names: scripts expect that.
    static inline std::map<std::string, std::string> told;

    Ref<Object> content;
    Ref<UIHorizontalList> tabs;
    Ref<ListNotice> notice;
    FIELDS_OF_DERIVED(KitPage, UIScreenBase, content, tabs, notice | Optional())

    /// A row from a template below kit, named after it unless it gets another name.
    Object& Add(const std::string& from, Object* parent = nullptr, std::string name = {});
    template<class T> T& Add(const std::string& from, Object* parent = nullptr, std::string name = {})
    {
        return *Add(from, parent, std::move(name)).Get<T>();
    }
    /// A header, and below it room for cells of one size.
    void Section(std::string title, Vec2 cell = {});
    /// A template in the next cell, over its caption.
    Object& Specimen(const std::string& from, std::string caption);
    template<class T> T& Specimen(const std::string& from, std::string caption)
    {
        return *Specimen(from, std::move(caption)).Get<T>();
    }

    void OnCreated() override;
    void Show(bool instant) override;

private:
    Ref<Object> cells;
};

/// Gives the label at a path a finished text.
void Write(Object& object, std::string_view path, std::string text);
/// In the order of the rules.
std::vector<const TribeData*> AllTribes();
/// A button for each dialog (KitDialogs.cpp).
void FillPopupsPage(KitPage& page);
/// Statistic rows and info buttons (KitStats.cpp).
void FillStatsPage(KitPage& page);
void FillMatchesPage(KitPage& page);
