using Engine;

namespace Client;

/// <summary>The robot loses its patience, and then its senses, when somebody knocks on it too often.</summary>
public sealed class RobotHead : Component
{
    public List<ModelButton> myButtonList;

    /// <summary>So many knocks within so many seconds make it angry.</summary>
    public float myAngryTime = 2;
    public int myAngryCount = 5;

    /// <summary>So many knock it out.</summary>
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

    /// <summary>Counts knocks for a while, from the first one on.</summary>
    sealed class KnockCounter
    {
        Routine? end;

        public int Count { get; private set; }

        public void Add(RobotHead head, float seconds)
        {
            if (Count == 0)
            {
                end?.Stop();
                end = head.After(seconds, Reset);
            }
            Count++;
        }

        public void Reset() => Count = 0;
    }
}
