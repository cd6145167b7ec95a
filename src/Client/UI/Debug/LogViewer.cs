using System.Collections.Concurrent;
using Base;
using Engine;

namespace Client;

/// <summary>Shows over the game what the log says. Nothing of it is kept or seen until its switches are on.</summary>
public sealed class LogViewer : Component
{
    const int MaxLines = 40;
    const Key ToggleKey = Key.F8;

    public SceneObject myPanel;
    public Text myText;

    /// <summary>
    /// Whether it takes in what is logged; whether its key shows and hides it; whether it shows itself when something went wrong.
    /// </summary>
    public bool myIsRecording, myShowOnGesture, myShowOnError;

    readonly ConcurrentQueue<(LogLevel Level, string Message)> pendingMessages = [];
    readonly Queue<string> lines = [];

    protected override void WhenCreated() => this.Listen(Loop.Log, nameof(Loop.Log.MessageLogged), HandleLogWritten);

    /// <summary>Comes on any thread.</summary>
    void HandleLogWritten(LogLevel level, string message)
    {
        if (myIsRecording) pendingMessages.Enqueue((level, message));
    }

    protected override void EachFrame()
    {
        if (myShowOnGesture && Input.WasPressed(ToggleKey)) myPanel.Active = !myPanel.Active;
        if (pendingMessages.IsEmpty) return;
        while (pendingMessages.TryDequeue(out var line))
        {
            lines.Enqueue(line.Level <= LogLevel.Notice ? line.Message : $"{line.Level}: {line.Message}");
            if (lines.Count > MaxLines) lines.Dequeue();
            if (line.Level == LogLevel.Error && myShowOnError) myPanel.Active = true;
        }
        myText.Content = string.Join('\n', lines);
    }
}

/// <summary>Switches the log on after a number of taps on its element.</summary>
public sealed class LogViewerMsg : Component, IPointerClick
{
    const string Viewer = "LogViewer";

    int taps, myClickCount;

    protected override void WhenStarted() => taps = DebugSettings.LogTaps;

    public void PointerClicked(PointerEvent pointer)
    {
        if (taps <= 0) return;
        myClickCount++;
        if (myClickCount % taps == 0) OpenNow();
    }

    public static void OpenNow()
    {
        if (Scenes.Find(Viewer)?.Get<LogViewer>() is not { } viewer)
        {
            Loop.Log.Warning("There is nothing here to show the log on.");
            return;
        }
        viewer.myIsRecording = viewer.myShowOnGesture = viewer.myShowOnError = true;
    }
}
