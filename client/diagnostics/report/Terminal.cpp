/*
 * Prints Journal entries with their stacks to stderr once Open has hooked it in, leaving out plain
 * logs and harmless errors.
 */
#include "client/diagnostics/report/Terminal.h"

#include "base/Journal.h"
#include "client/diagnostics/report/HarmlessErrors.h"

#include <cstdio>

static void PrintEntry(const Journal::Entry& entry)
{
    if (entry.kind == Journal::Kind::Log || IsHarmlessError(entry.text)) return;
    std::fprintf(stderr, "%s: %s\n%s", EnumText(entry.kind).c_str(), entry.text.c_str(), entry.stack.c_str());
}

void Terminal::Open() { Journal::OnEntry.Add(&PrintEntry); }
