using Common;
using Engine;

namespace Client;

/// <summary>
/// Plays the robot's motions. A layer that shows something that must not be interrupted refuses others; when nobody touches the robot for a
/// while, it does something by itself.
/// </summary>
public sealed class RobotAnimator : PlayerUIBase
{
    /// <summary>Seconds in which one motion passes into the next.</summary>
    const float Fade = 0.08f;

    public LobbyRobotController myRobotController;

    /// <summary>Wakes the robot when it meets somebody new.</summary>
    public ModelButton myBtnStart;

    /// <summary>The states in which it opens, and in which it stands open.</summary>
    public string myOpenAnim = "", myOpenLoopAnim = "";

    /// <summary>What it does by itself, after seconds of quiet.</summary>
    public List<string> myIdleAnim = [];
    public float myIdleInterval = 8;
    public int myAnimLayer;

    /// <summary>How pleased it is when a match begins.</summary>
    public string myPlayAnim = "";

    Animator myAnimator = null!;

    /// <summary>How many states on each layer must not be interrupted.</summary>
    int[] myMutexAnimation = [];

    bool myStartIdle;
    float myIdleLastTime;
    int myRobotButtonDownCount;

    public static RobotAnimator? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        myAnimator = Obj.Get<Animator>()!;
        myMutexAnimation = new int[myAnimator.LayerCount];
        myBtnStart.OnClick += HandleStartClick;
        foreach (var corner in Enum.GetValues<RobotCorner>())
        {
            var button = myRobotController.GetButton(corner);
            button.OnTouchDown += () => myRobotButtonDownCount++;
            button.OnTouchUp += () => myRobotButtonDownCount--;
        }
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void Init()
    {
        if (MeManager.MainPlayer!.Name != "") PlayAnimation(StartedBeforeLogin ? myOpenAnim : myOpenLoopAnim, myAnimLayer);
    }

    /// <summary>Whoever has come here by Enter wakes the robot by it, too.</summary>
    protected override void EachFrame()
    {
        if (Input.WasPressed(Key.Enter) && MeManager.MainPlayer is { Name: "" } && !WindowManager.Instance.HasWindowPopup())
            myBtnStart.FireButtonClick();
    }

    protected override void LateFrame()
    {
        if (!myStartIdle || myIdleAnim.Count == 0) return;
        myIdleLastTime = myRobotButtonDownCount > 0 ? 0 : myIdleLastTime + Time.Delta;
        if (myIdleLastTime >= myIdleInterval) PlayAnimation(RandomUtils.Pick(myIdleAnim), myAnimLayer);
    }

    /// <summary>Plays a state, unless the layer must not be interrupted.</summary>
    public void PlayAnimation(string anim, int layer)
    {
        if (myMutexAnimation[layer] > 0) return;
        ResetIdleLastTime();
        myAnimator.CrossFade(anim, Fade, layer);
    }

    public void EnterMutexAnimation(int layer) => myMutexAnimation[layer]++;
    public void ExitMutexAnimation(int layer) => myMutexAnimation[layer]--;

    /// <summary>Sends the player off into a match.</summary>
    public void Cheer()
    {
        if (myPlayAnim != "") PlayAnimation(myPlayAnim, myAnimLayer);
    }

    public void StartIdle() => myStartIdle = true;
    public void ResetIdleLastTime() => myIdleLastTime = 0;

    void HandleStartClick()
    {
        if (MeManager.MainPlayer is not { Name: "" }) return;
        myBtnStart.OnClick -= HandleStartClick;
        PlayAnimation(myOpenAnim, myAnimLayer);
    }
}
