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

    int myAngryClickCount, myStunClickCount;
    Routine? myAngryCoroutine, myStunCoroutine;

    protected override void WhenStarted()
    {
        foreach (var button in myButtonList) button.OnClick += HandleClick;
    }

    void HandleClick()
    {
        if (myAngryClickCount == 0) Restart(ref myAngryCoroutine, myAngryTime, () => myAngryClickCount = 0);
        if (++myAngryClickCount >= myAngryCount)
        {
            myAngryClickCount = 0;
            RobotEmoji.Instance?.ShowEmoji(RobotEmoji.EMOJI_ANGRY, true);
        }
        if (myStunClickCount == 0) Restart(ref myStunCoroutine, myStunTime, () => myStunClickCount = 0);
        if (++myStunClickCount >= myStunCount)
        {
            myAngryClickCount = myStunClickCount = 0;
            RobotAnimator.Instance?.PlayAnimation(myStunAnim, myAnimLayer);
        }
    }

    void Restart(ref Routine? running, float seconds, Action forget)
    {
        running?.Stop();
        running = this.After(seconds, forget);
    }
}
