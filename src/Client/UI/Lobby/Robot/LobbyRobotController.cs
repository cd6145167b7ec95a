using Engine;

namespace Client;

/// <summary>
/// Controller of the robot in the lobby, which raises events for the buttons on the robot's body. A player without a name first talks to
/// the robot in a close-up, before the rest of the lobby is shown.
/// </summary>
public sealed class LobbyRobotController : PlayerUIBase
{
    // L and R mean left and right, T and B top and bottom, as seen by the player.
    public RobotButton myBtnLT, myBtnLB, myBtnRT, myBtnRB, myBtnScreen;

    public SoundClip? myLobbyBgmClip;
    public Bgm myLobbyBgm;

    List<LobbyModelButton> myBtns = [];

    /// <summary>Whether the robot is talking to a new player.</summary>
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
        myBtns = Obj.FindAllInChildren<LobbyModelButton>(includeInactive: true);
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

    /// <summary>Called when the robot has opened its screen. Only the first call has an effect.</summary>
    public void OpenScreenEnd()
    {
        if (myScreenOpen) return;
        myScreenOpen = true;
        EnableButton();
        FireScreenOpen();
    }

    /// <summary>Ends the conversation with a new player, if there is one, and moves the camera back.</summary>
    /// <returns>Whether the tutorial is about to start.</returns>
    public bool ExitConsole()
    {
        if (!myStartConsole) return false;
        myStartConsole = false;
        LobbyCameraController.Instance?.Restore();
        RobotAnimator.Instance?.StartIdle();
        return MatchLauncher.StartTutorial();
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
