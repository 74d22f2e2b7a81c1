#include <winspool.h>

#include "platform/gdi/context.h"
#include "platform/print/job.h"

using namespace Layer;

// Runs a step of the context's print job without locking the context: the job may take its time.
template <typename Step> static int Carry(HDC dc, const Step& step)
{
    const std::shared_ptr<PrintJob> job = [&] {
        const LockedContext context(dc);
        return context ? context->job : nullptr;
    }();
    return job && step(*job) ? 1 : 0;
}

int StartDocA(HDC dc, const DOCINFOA* document)
{
    return Carry(dc, [&](PrintJob& job) { return job.Begin(document->lpszDocName, document->lpszOutput); });
}

int StartPage(HDC dc)
{
    return Carry(dc, [](PrintJob& job) { return job.BeginPage(); });
}

int EndPage(HDC dc)
{
    return Carry(dc, [](PrintJob& job) { return job.EndPage(); });
}

int EndDoc(HDC dc)
{
    return Carry(dc, [](PrintJob& job) { return job.End(); });
}

int AbortDoc(HDC dc)
{
    return Carry(dc, [](PrintJob& job) { return job.Abort(), true; });
}
