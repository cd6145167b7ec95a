namespace Client;

/// <summary>Starts a step of the tutorial and shows its instruction.</summary>
public sealed class TutorialStepBehaviour : GuideBehaviourBase
{
    /// <summary><see cref="myStep"/> is the number of the step and selects its instructions, <see cref="myLine"/> one of them.</summary>
    public int myStep, myLine;

    /// <summary>
    /// The event that ends the step. Players who are stuck can raise it with a button; without an event, the step can't be skipped.
    /// </summary>
    public GuideEventBase? myEnd;

    /// <summary>How often the player has to repeat the action; 0 if once is enough.</summary>
    public int myTimes;

    /// <summary>Waits for the weapon that the step requires; null if it doesn't require one.</summary>
    public HeldWeaponEvent? myWeapon;

    /// <summary>The instruction while the player doesn't hold that weapon, for example because they have thrown it away.</summary>
    public int myUnarmedLine;

    public bool NeedsWeapon => myWeapon?.IsHeld() == false;

    protected override void DoBehaviourImpl() => TutorialPanel.Instance?.Show(this);
}
