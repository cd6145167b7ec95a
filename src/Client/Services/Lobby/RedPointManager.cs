using Engine;

namespace Client;

public enum RedPointTrigger { None, NewFans, SystemMessage }

/// <summary>Remembers for each player on this machine which buttons are marked with a red dot because they lead to something new.</summary>
public sealed class RedPointManager : Component
{
    readonly Dictionary<RedPointTrigger, bool> myConditionDict = [];

    public static RedPointManager Instance { get; private set; } = null!;

    public event Action<RedPointTrigger, bool>? OnTriggerUpdate;

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        if (MeManager.MainPlayer != null) PlayerUpdateHandler();
        this.Listen(MeManager.Instance, nameof(MeManager.OnPlayerUpdate), PlayerUpdateHandler);
    }

    public bool GetTrigger(RedPointTrigger trigger) => myConditionDict.GetValueOrDefault(trigger);

    public void SetTrigger(RedPointTrigger trigger, bool value)
    {
        if (GetTrigger(trigger) == value) return;
        myConditionDict[trigger] = value;
        if (GetKey(trigger.ToString()) is { } key) Preferences.Current.Set(key, value ? 1 : 0);
        OnTriggerUpdate?.Invoke(trigger, value);
    }

    /// <summary>Returns the preference key for a trigger of the current player, or null if there is none.</summary>
    public static string? GetKey(string name) => MeManager.MainPlayer is { } player ? $"RP_{player.Id}_{name}" : null;

    void PlayerUpdateHandler()
    {
        foreach (var trigger in Enum.GetValues<RedPointTrigger>())
            myConditionDict[trigger] = GetKey(trigger.ToString()) is { } key && Preferences.Current.Get(key, 0) > 0;
    }
}
