/*
 * Walks a type's description alongside the parsed JSON and throws at the first record member that
 * is absent.
 */
#include "backend/client/RequireObjectPropertiesContractResolver.h"

#include "backend/records/Json.h"
#include "base/Format.h"

void RequireObjectPropertiesContractResolver::RequireMembers(const Description& type, const ParsedJson& json)
{
    // Null satisfies every type here, so nothing beneath it is asked for.
    if (json.IsNull()) return;
    if (type.form == Description::Form::Optional)
        RequireMembers(type.element(), json);
    else if (type.form == Description::Form::List || type.form == Description::Form::Map)
        for (const ParsedJson& element : json.Elements()) RequireMembers(type.element(), element);
    else if (type.form == Description::Form::Record)
        for (const FieldDescription& field : type.fields()) {
            const auto member = json.Member(field.name);
            // For a record with fields a and b, {"a":null} passes a and throws for b.
            if (!member) throw JsonError(Format("{0}.{1}: the member is missing", type.name, field.name));
            RequireMembers(field.type(), *member);
        }
}
