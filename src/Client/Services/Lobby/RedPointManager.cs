using Engine;

namespace Client;

public enum RedPointTrigger { None, NewFans, SystemMessage }

/// <summary>Remembers for each player of this machine where something new waits for him.</summary>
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

    /// <summary>The preference that keeps a trigger of the present player.</summary>
    public static string? GetKey(string name) => MeManager.MainPlayer is { } player ? $"RP_{player.Id}_{name}" : null;

    void PlayerUpdateHandler()
    {
        foreach (var trigger in Enum.GetValues<RedPointTrigger>())
            myConditionDict[trigger] = GetKey(trigger.ToString()) is { } key && Preferences.Current.Get(key, 0) > 0;
    }
}
