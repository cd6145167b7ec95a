using Engine;

namespace Client;

/// <summary>Root of the robot's screen. It shows one page at a time, and forwards clicks on the robot's buttons to that page.</summary>
public sealed class LobbyRobotScreenUIRoot : Component
{
    public const string ROBOT_SCREEN_UI_PATH = "Bundles/Prefabs/NewUI/RobotScreenUI/{0}";
    public const string GAME_SELECTOR = "GameSelector", ROBOT_CONSOLE = "RobotConsole", ROBOT_COMMAND = "RobotCommand";

    public LobbyRobotController myRobotController;

    /// <summary>Parent of the page.</summary>
    public SceneObject mySlot;

    LobbyRobotScreenUI? myCurrentUI;

    public static LobbyRobotScreenUIRoot? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        this.Listen(myRobotController, nameof(myRobotController.OnBtnLTClick), FireBtnLTClick);
        this.Listen(myRobotController, nameof(myRobotController.OnBtnRTClick), FireBtnRTClick);
        this.Listen(myRobotController, nameof(myRobotController.OnBtnLBClick), FireBtnLBClick);
        this.Listen(myRobotController, nameof(myRobotController.OnBtnRBClick), FireBtnRBClick);
        this.Listen(myRobotController, nameof(myRobotController.OnBtnScreenClick), FireBtnScreenClick);
        this.Listen(myRobotController, nameof(myRobotController.OnScreenOpen), FireScreenOpen);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Replaces the page. If there is no page with this name, the screen stays empty.</summary>
    public void ShowUI(string name)
    {
        myCurrentUI.OrNull()?.Obj.Destroy();
        myCurrentUI = LoadUI(name)?.Get<LobbyRobotScreenUI>();
        if (myCurrentUI != null) (myCurrentUI.RobotController, myCurrentUI.Root) = (myRobotController, this);
    }

    public SceneObject? LoadUI(string name) =>
        Templates.Find(string.Format(ROBOT_SCREEN_UI_PATH, name)) is { } template ? UIUtils.Instantiate(template, mySlot) : null;

    /// <summary>Shows the normal page, which contains the game modes.</summary>
    public void StartGameSelector()
    {
        RobotLight.Instance?.ChangeButtonLight(RobotLight.PLAY_TEAM);
        if (RobotLight.SelectedMode is { } mode) RobotLight.Instance?.ShowMode(mode);
        ShowUI(GAME_SELECTOR);
    }

    /// <summary>Shows the hidden command prompt, but only to players who have a name.</summary>
    public void StartCommand()
    {
        if (MeManager.MainPlayer is not { Name.Length: > 0 }) return;
        RobotLight.Instance?.ChangeButtonLight(RobotLight.RETURN_BACKSPACE);
        RobotLight.Instance?.ChangeScreenLight("", false, 0);
        // Enable the buttons, because a locked game mode may have disabled them.
        RobotLight.Instance?.EnableButton();
        ShowUI(ROBOT_COMMAND);
    }

    public void FireScreenOpen() => ShowUI(MeManager.MainPlayer is { Name: "" } ? ROBOT_CONSOLE : GAME_SELECTOR);

    public void FireBtnLTClick() => CurrentPage?.OnBtnLTClick();
    public void FireBtnRTClick() => CurrentPage?.OnBtnRTClick();
    public void FireBtnLBClick() => CurrentPage?.OnBtnLBClick();
    public void FireBtnRBClick() => CurrentPage?.OnBtnRBClick();
    public void FireBtnScreenClick() => CurrentPage?.OnBtnScreenClick();

    LobbyRobotScreenUI? CurrentPage => myCurrentUI.OrNull();
}
