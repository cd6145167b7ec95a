using Engine;

namespace Client;

/// <summary>
/// The robot that receives the player. It turns the buttons on its body into events. Somebody without a name it meets alone, close to the
/// camera, before the rest of the lobby is shown.
/// </summary>
public sealed class LobbyRobotController : PlayerUIBase
{
    // Named as the player sees them: left, right, top, bottom.
    public RobotButton myBtnLT, myBtnLB, myBtnRT, myBtnRB, myBtnScreen;

    public SoundClip? myLobbyBgmClip;
    public Bgm myLobbyBgm;

    List<LobbyModelButton> myBtns = [];

    /// <summary>Whether it talks to somebody new.</summary>
    bool myStartConsole;

    public static LobbyRobotController? Instance { get; private set; }

    public event Action? OnBtnLTClick, OnBtnRTClick, OnBtnLBClick, OnBtnRBClick, OnBtnScreenClick, OnScreenOpen;

    /// <summary>Whether the robot has opened its screen in this lobby.</summary>
    public bool myScreenOpen { get; private set; }

    public RobotButton GetButton(RobotCorner corner) => corner switch
    {
        RobotCorner.LT => myBtnLT, RobotCorner.RT => myBtnRT, RobotCorner.LB => myBtnLB, _ => myBtnRB,
    };

    protected override void WhenCreated()
    {
        Instance = this;
        myBtnLT.OnClick += () => OnBtnLTClick?.Invoke();
        myBtnRT.OnClick += () => OnBtnRTClick?.Invoke();
        myBtnLB.OnClick += () => OnBtnLBClick?.Invoke();
        myBtnRB.OnClick += () => OnBtnRBClick?.Invoke();
        myBtnScreen.OnClick += () => OnBtnScreenClick?.Invoke();
        myBtns = Obj.FindAllInChildren<LobbyModelButton>(inactiveToo: true);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void Init()
    {
        if (MeManager.MainPlayer!.Name == "")
        {
            StartIntroduction();
            return;
        }
        PlayLobbyBgm();
        LobbyUIRoot.Instance?.FireRootUIReady();
        RobotAnimator.Instance?.StartIdle();
    }

    /// <summary>Begins the talk with somebody new.</summary>
    void StartIntroduction()
    {
        myStartConsole = true;
        if (LobbyCameraController.Instance is not { } camera) return;
        camera.CloseUp();
        this.Listen(camera, nameof(camera.OnRestoreEnd), HandleRestoreEnd);
    }

    void HandleRestoreEnd()
    {
        LobbyUIRoot.Instance?.ShowRootPanel();
        PlayLobbyBgm();
    }

    /// <summary>The screen is free. Only the first time counts.</summary>
    public void OpenScreenEnd()
    {
        if (myScreenOpen) return;
        myScreenOpen = true;
        EnableButton();
        FireScreenOpen();
    }

    /// <summary>The talk with somebody new is over: the camera goes back.</summary>
    /// <returns>Whether the first lesson is about to begin.</returns>
    public bool ExitConsole()
    {
        if (!myStartConsole) return false;
        myStartConsole = false;
        LobbyCameraController.Instance?.Restore();
        RobotAnimator.Instance?.StartIdle();
        return MatchLauncher.StartLesson();
    }

    public void EnableButton()
    {
        foreach (var button in myBtns) button.ActiveButton();
    }

    public void DisableButton()
    {
        foreach (var button in myBtns) button.DeactiveButton();
    }

    public void FireScreenOpen() => OnScreenOpen?.Invoke();

    public void PlayLobbyBgm()
    {
        myLobbyBgm.myClip = myLobbyBgmClip;
        myLobbyBgm.Play();
    }
}
