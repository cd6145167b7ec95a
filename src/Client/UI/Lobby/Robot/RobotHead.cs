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

    readonly Knocks forAnger = new(), forStars = new();

    protected override void WhenStarted()
    {
        foreach (var button in myButtonList) button.OnClick += HandleClick;
    }

    void HandleClick()
    {
        forAnger.Add(this, myAngryTime);
        if (forAnger.Count >= myAngryCount)
        {
            forAnger.Forget();
            RobotEmoji.Instance?.ShowEmoji(RobotEmoji.EMOJI_ANGRY, true);
        }
        forStars.Add(this, myStunTime);
        if (forStars.Count >= myStunCount)
        {
            forAnger.Forget();
            forStars.Forget();
            RobotAnimator.Instance?.PlayAnimation(myStunAnim, myAnimLayer);
        }
    }

    /// <summary>Counts knocks for a while, from the first one on.</summary>
    sealed class Knocks
    {
        Routine? end;

        public int Count { get; private set; }

        public void Add(RobotHead head, float seconds)
        {
            if (Count == 0)
            {
                end?.Stop();
                end = head.After(seconds, Forget);
            }
            Count++;
        }

        public void Forget() => Count = 0;
    }
}
