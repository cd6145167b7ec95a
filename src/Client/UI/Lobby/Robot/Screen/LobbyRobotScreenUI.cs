namespace Client;

/// <summary>Base class for the pages on the robot's screen. The current page handles clicks on the robot's buttons.</summary>
public abstract class LobbyRobotScreenUI : PlayerUIBase
{
    public LobbyRobotController? RobotController { get; set; }
    public LobbyRobotScreenUIRoot? Root { get; set; }

    public virtual void OnBtnLTClick() { }
    public virtual void OnBtnRTClick() { }
    public virtual void OnBtnLBClick() { }
    public virtual void OnBtnRBClick() { }
    public virtual void OnBtnScreenClick() { }
}
