using Engine;

namespace Client;

/// <summary>
/// Leads the lobby's camera close to the robot and back. There is a pair of motions for each shape of the screen; the nearest one is taken.
/// </summary>
public sealed class LobbyCameraController : Component
{
    /// <summary>Widths of the screen for heights of 1, and for each the end of the names of its motions.</summary>
    public List<float> myRatios = [];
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

    /// <summary>Goes close, or does so as soon as the camera is switched on.</summary>
    public void CloseUp()
    {
        myCloseUp = !Obj.ActiveInTree;
        if (myCloseUp) return;
        // The window may have got another shape since the lobby came.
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
