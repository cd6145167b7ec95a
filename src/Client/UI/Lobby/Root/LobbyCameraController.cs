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
    bool myCloseUp, isClose;

    public static LobbyCameraController? Instance { get; private set; }

    public event Action? OnRestoreEnd;

    protected override void WhenCreated()
    {
        Instance = this;
        myAnimator = Obj.Get<Animator>()!;
        myAnimator.Enabled = false;
        this.Listen(typeof(Screen), nameof(Screen.Resized), FitToWindow);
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
        isClose = true;
        myCurAnimPostfix = FindAnimPostfix();
        myAnimator.Enabled = true;
        myAnimator.Play("closeup_" + myCurAnimPostfix);
    }

    public void Restore()
    {
        isClose = false;
        myAnimator.Play("restore_" + myCurAnimPostfix);
    }

    /// <summary>
    /// Switches to the animation for the new aspect ratio. The one for a narrow window would hide the robot's buttons in a wide one.
    /// </summary>
    void FitToWindow()
    {
        var postfix = FindAnimPostfix();
        if (!isClose || postfix == myCurAnimPostfix) return;
        myCurAnimPostfix = postfix;
        myAnimator.Play("closeup_" + postfix, normalizedTime: myAnimator.GetCurrentState().NormalizedTime);
    }

    string FindAnimPostfix()
    {
        if (myRatios.Count == 0) return "";
        var aspect = Screen.Width / Screen.Height;
        var nearest = myRatios.MinBy(ratio => MathF.Abs(ratio - aspect));
        return myAnimPostfix.GetByKey(nearest, myRatios)!;
    }

    public void FireRestoreEnd() => OnRestoreEnd?.Invoke();
}
