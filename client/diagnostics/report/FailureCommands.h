#pragma once

/// For developers who want to see what a failure leaves behind.
namespace FailureCommands {
void Report();   // writes the log of this run
void Fail();     // something throws in the next frame
void FailHard(); // a signal ends the program
} // namespace FailureCommands
