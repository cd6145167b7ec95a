using Common;
using Engine;

namespace Client;

/// <summary>Base class for conditions on the player's state, which events and steps of a guide can depend on.</summary>
public abstract class UIGuideCondition : Component
{
    public bool myInverse;

    public bool Check => CheckImpl != myInverse;
    protected abstract bool CheckImpl { get; }
}

/// <summary>Condition that the player has enough medals for a chest.</summary>
public sealed class UIGuideConditionChestFull : UIGuideCondition
{
    protected override bool CheckImpl => MeManager.MainPlayer?.Medal >= Const.CHEST_NEED_MEDAL;
}

/// <summary>Condition that the player has unlocked the game mode on the robot's screen. Otherwise the robot's buttons are grey.</summary>
public sealed class UIGuideConditionGameOpen : UIGuideCondition
{
    protected override bool CheckImpl =>
        RobotLight.SelectedMode is { } mode && !FunctionLimitManager.Instance.IsGameLimit(MeManager.MainPlayer!, mode.ClassId);
}

public enum HintTopic { Modes, Rooms, Toys, Kits }

/// <summary>Condition that the player has already used what a hint is about.</summary>
public sealed class UIGuideConditionFamiliar : UIGuideCondition
{
    public HintTopic myTopic;

    protected override bool CheckImpl => MeManager.MainPlayer is { } player && myTopic switch
    {
        // New modes are selected automatically, so the player must have switched back to the first mode.
        HintTopic.Modes => MatchLauncher.SelectedIndex == 0,
        // Only rooms and invitations add players to this list.
        HintTopic.Rooms => player.RecentlyPlayerList.Count > 0,
        HintTopic.Toys => player.ActiveCharacterIds.Count > Const.DEF_ACTIVE_CHARACTER.Count,
        _ => player.WeaponKits.Values.Any(kits => kits.Exists(kit => kit > 0)),
    };
}

/// <summary>Event that fires when the lobby is ready.</summary>
public sealed class UIGuideLobbyReadyEvent : UIGuideEvent
{
    protected override void StartImpl()
    {
        if (LobbyUIRoot.Instance is not { } root) return;
        if (root.RootUIReady) FireNextFrame();
        else this.Listen(root, nameof(root.OnRootUIReady), FireNextFrame);
    }
}
