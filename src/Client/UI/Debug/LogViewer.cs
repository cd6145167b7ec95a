using System.Collections.Concurrent;
using Base;
using Engine;

namespace Client;

/// <summary>Panel that shows the log on top of the game. It does nothing until its switches are on.</summary>
public sealed class LogViewer : Component
{
    const int MaxLines = 40;
    const Key ToggleKey = Key.F8;

    public SceneObject myPanel;
    public Text myText;

    /// <summary><see cref="myShowOnGesture"/> lets <see cref="ToggleKey"/> show and hide the panel.</summary>
    public bool myIsRecording, myShowOnGesture, myShowOnError;

    readonly ConcurrentQueue<(LogLevel Level, string Message)> pendingMessages = [];
    readonly Queue<string> lines = [];

    protected override void WhenCreated() => this.Listen(Loop.Log, nameof(Loop.Log.MessageLogged), HandleLogWritten);

    /// <summary>May be called on any thread.</summary>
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
