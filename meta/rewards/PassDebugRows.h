#pragma once

namespace velmora {

class DebugRows;
class Pass;

/// On a page for testers: what each present of the road waits for, and a button that takes it. At least so many marks, and the next one.
void ListPass(DebugRows& rows, Pass& pass, int marks);

}
