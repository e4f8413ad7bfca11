#pragma once

#include "base/Event.h"
#include "stage/core/Template.h"

/// The checklist: one row for each thing that online play needs on this system, with a button for what is still missing. It has
/// no rows once everything is there, and follows the connection by itself. Its template is matches/checklist/List.
class LoginDetails final : public Kind<LoginDetails> {
public:
    const Template *requirementRowTemplate = nullptr, *infoRowTemplate = nullptr;
    FIELDS_OF(LoginDetails, requirementRowTemplate, infoRowTemplate)

    /// Behind the rows that are there.
    void ShowLoginDetails();
    void ClearList();
    const std::vector<Ref<Object>>& Rows() const { return loginRows; }

    void OnEnabled() override;
    void OnDisabled() override { heardConnection.End(); }

private:
    Object& AddRow(const Template& from);

    std::vector<Ref<Object>> loginRows;
    Subscription heardConnection;
};
