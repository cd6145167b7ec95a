using Common;
using Engine;

namespace Client;

/// <summary>Remembers that the player has risen a level until the lobby can show it. It lives as long as the program.</summary>
public sealed class ConsoleInfoRecorder : Component
{
    public static ConsoleInfoRecorder Instance { get; private set; } = null!;

    public event Action? OnPlayerLevelUpdate;

    /// <summary>Whether a level was gained that nobody has shown yet.</summary>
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
