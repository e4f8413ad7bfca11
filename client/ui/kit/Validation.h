#pragma once

#include "stage/core/Component.h"

#include <string>

/// Gathers what is wrong with a view and its parts, for one report.
class ValidationTracker {
public:
    explicit ValidationTracker(const Object& validationParent) : validationParent(validationParent) {}

    int NumFailed = 0;
    void ValidationFailed(const Component& owner, std::string_view message);
    bool AllValid() const { return NumFailed == 0; }
    /// Empty while all is valid.
    std::string GetErrorString() const;

private:
    const Object& validationParent; // paths end here
    std::string report;
};

/// Inherited by views that have more to check than their references.
struct IValidatable {
    virtual ~IValidatable() = default;
    /// True when the tracker holds no failure afterwards.
    virtual bool Validate(ValidationTracker& tracker) = 0;
};

namespace Validate {
/// All listed references that are not marked Optional must be filled. True when the tracker holds no failure afterwards.
bool AllPublicVariablesNotNull(Component& view, ValidationTracker& tracker);
} // namespace Validate
