using Common;
using Engine;

namespace Client;

/// <summary>Recorder that remembers a new level of the player until the lobby can show it. It exists as long as the program runs.</summary>
public sealed class ConsoleInfoRecorder : Component
{
    public static ConsoleInfoRecorder Instance { get; private set; } = null!;

    public event Action? OnPlayerLevelUpdate;

    /// <summary>Whether there is a new level that hasn't been shown yet.</summary>
    public bool myPlayerLevelUpdated { get; set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        HandleOnPlayerUpdate();
        MeManager.Instance.OnPlayerUpdate += HandleOnPlayerUpdate;
        CurrentPlayer.WhenLoggedOut(() => myPlayerLevelUpdated = false);
    }

    void HandleOnPlayerUpdate()
    {
        if (MeManager.MainPlayer is not { } player) return;
        player.OnLevelUpdate -= HandleOnLevelUpdate;
        player.OnLevelUpdate += HandleOnLevelUpdate;
    }

    void HandleOnLevelUpdate(Player player)
    {
        myPlayerLevelUpdated = true;
        OnPlayerLevelUpdate?.Invoke();
    }
}
