using Common;
using Engine;

namespace Client;

/// <summary>
/// Controller of the robot's animations. While a layer plays an animation that must not be interrupted, it ignores all others. If nobody
/// touches the robot for a while, it plays an idle animation.
/// </summary>
public sealed class RobotAnimator : PlayerUIBase
{
    const float CrossFadeSeconds = 0.08f;

    public LobbyRobotController myRobotController;

    /// <summary>Button with which a new player wakes the robot.</summary>
    public ModelButton myBtnStart;

    /// <summary>States in which the robot opens its screen and then keeps it open.</summary>
    public string myOpenAnim = "", myOpenLoopAnim = "";

    /// <summary>Animations, one of which is picked at random whenever the robot has been idle for a while.</summary>
    public List<string> myIdleAnim = [];

    /// <summary>Seconds without a touch before each idle animation.</summary>
    public float myIdleInterval = 8;
    public int myAnimLayer;

    /// <summary>State that is played when a match starts.</summary>
    public string myPlayAnim = "";

    Animator myAnimator = null!;

    /// <summary>For each layer, the number of active states that must not be interrupted.</summary>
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

    /// <summary>Lets Enter wake the robot as well, because a new player may be using only the keyboard.</summary>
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
        myAnimator.CrossFade(anim, CrossFadeSeconds, layer);
    }

    public void EnterMutexAnimation(int layer) => myMutexAnimation[layer]++;
    public void ExitMutexAnimation(int layer) => myMutexAnimation[layer]--;

    /// <summary>Plays the robot's reaction to the start of a match.</summary>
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
