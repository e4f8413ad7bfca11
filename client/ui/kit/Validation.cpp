/*
 * Collects failures into one growing text, each with the path of its object, and puts a headline
 * with their number before it when asked.
 */
#include "client/ui/kit/Validation.h"

#include "base/Format.h"
#include "stage/core/Template.h"

void ValidationTracker::ValidationFailed(const Component& owner, std::string_view message)
{
    ++NumFailed;
    std::string path = owner.object.name;
    // The path runs upwards and includes the parent under validation, as in "Label->Row->Panel".
    // For an owner outside that parent it runs up to the root.
    for (const Object* at = &owner.object; at != &validationParent && (at = at->Parent());) path += "->" + at->name;
    report += Format("-- Validation failed on gameObject: {0}   class: [{1}] had the following errors:\n{2}\n", path,
                     owner.GetClass().name, message);
}

std::string ValidationTracker::GetErrorString() const
{
    return AllValid() ? ""
                      : Format("Validation on {0} failed with ({1}) errors! \n{2}", validationParent.name, NumFailed, report);
}

bool Validate::AllPublicVariablesNotNull(Component& view, ValidationTracker& tracker)
{
    for (const std::string& field : Missing(view)) tracker.ValidationFailed(view, Format("missing reference '{0}'", field));
    return tracker.AllValid();
}
