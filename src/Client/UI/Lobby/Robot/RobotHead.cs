using Engine;

namespace Client;

/// <summary>Reactions to knocks on the robot's head: several make it angry, and even more knock it out.</summary>
public sealed class RobotHead : Component
{
    public List<ModelButton> myButtonList;

    /// <summary>Seconds within which <see cref="myAngryCount"/> knocks make the robot angry.</summary>
    public float myAngryTime = 2;
    public int myAngryCount = 5;

    /// <summary>Seconds within which <see cref="myStunCount"/> knocks knock the robot out.</summary>
    public float myStunTime = 4;
    public int myStunCount = 10;
    public string myStunAnim = "";
    public int myAnimLayer;

    readonly KnockCounter angryKnocks = new(), stunKnocks = new();

    protected override void WhenStarted()
    {
        foreach (var button in myButtonList) button.OnClick += HandleClick;
    }

    void HandleClick()
    {
        angryKnocks.Add(this, myAngryTime);
        if (angryKnocks.Count >= myAngryCount)
        {
            angryKnocks.Reset();
            RobotEmoji.Instance?.ShowEmoji(RobotEmoji.EMOJI_ANGRY, true);
        }
        stunKnocks.Add(this, myStunTime);
        if (stunKnocks.Count >= myStunCount)
        {
            angryKnocks.Reset();
            stunKnocks.Reset();
            RobotAnimator.Instance?.PlayAnimation(myStunAnim, myAnimLayer);
        }
    }

    /// <summary>Counter that is reset some time after the first knock.</summary>
    sealed class KnockCounter
    {
        Routine? resetRoutine;

        public int Count { get; private set; }

        public void Add(RobotHead head, float seconds)
        {
            if (Count == 0)
            {
                resetRoutine?.Stop();
                resetRoutine = head.After(seconds, Reset);
            }
            Count++;
        }

        public void Reset() => Count = 0;
    }
}
