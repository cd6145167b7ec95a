namespace Client;

/// <summary>A page on the robot's screen. Presses of the robot's buttons come to the page that is shown.</summary>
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
