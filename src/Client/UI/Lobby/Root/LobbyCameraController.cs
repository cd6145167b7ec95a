using Engine;

namespace Client;

/// <summary>
/// Controller that moves the lobby's camera close to the robot and back. It plays the animations for the nearest aspect ratio.
/// </summary>
public sealed class LobbyCameraController : Component
{
    /// <summary>Aspect ratios for which there are animations.</summary>
    public List<float> myRatios = [];

    /// <summary>Suffix of the animations for each aspect ratio in <see cref="myRatios"/>.</summary>
    public List<string> myAnimPostfix = [];

    Animator myAnimator = null!;
    string myCurAnimPostfix = "";
    bool myCloseUp;

    public static LobbyCameraController? Instance { get; private set; }

    public event Action? OnRestoreEnd;

    protected override void WhenCreated()
    {
        Instance = this;
        myAnimator = Obj.Get<Animator>()!;
        myAnimator.Enabled = false;
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void WhenEnabled()
    {
        if (myCloseUp) CloseUp();
    }

    /// <summary>Moves the camera close to the robot, now or as soon as the camera is active.</summary>
    public void CloseUp()
    {
        myCloseUp = !Obj.ActiveInTree;
        if (myCloseUp) return;
        // Choose the animation now, because the game's window may have been resized since the lobby was loaded.
        var aspect = Screen.Width / Screen.Height;
        if (myRatios.Count > 0)
        {
            var nearest = myRatios.MinBy(ratio => MathF.Abs(ratio - aspect));
            myCurAnimPostfix = myAnimPostfix.GetByKey(nearest, myRatios)!;
        }
        myAnimator.Enabled = true;
        myAnimator.Play("closeup_" + myCurAnimPostfix);
    }

    public void Restore() => myAnimator.Play("restore_" + myCurAnimPostfix);

    public void FireRestoreEnd() => OnRestoreEnd?.Invoke();
}
