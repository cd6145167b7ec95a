/*
 * Counts clicks on its element and calls OpenNow at each multiple of the configured number, while
 * a number of zero or less turns counting off.
 */
using Engine;

namespace Client;

/// <summary>Element that turns on the <see cref="LogViewer"/> after a number of taps.</summary>
public sealed class LogViewerMsg : Component, IPointerClick
{
    const string ViewerName = "LogViewer";

    int requiredTaps, myClickCount;

    protected override void WhenStarted() => requiredTaps = DebugSettings.LogTaps;

    public void PointerClicked(PointerEvent pointer)
    {
        if (requiredTaps <= 0) return;
        myClickCount++;
        if (myClickCount % requiredTaps == 0) OpenNow();
    }

    public static void OpenNow()
    {
        if (Scenes.Find(ViewerName)?.Get<LogViewer>() is not { } viewer)
        {
            Loop.Log.Warning("This scene has no log viewer.");
            return;
        }
        // The panel itself stays as it is until the key is pressed or an error is logged.
        viewer.myIsRecording = viewer.myShowOnGesture = viewer.myShowOnError = true;
    }
}
