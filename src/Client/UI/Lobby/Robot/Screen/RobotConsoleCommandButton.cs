using Engine;

namespace Client;

/// <summary>Opens the prompt on the robot's screen when certain buttons are held together for a while.</summary>
public sealed class RobotConsoleCommandButton : Component
{
    public List<RobotButton> myButtons;
    public float myStartDelay = 2;

    int myButtonDownCount;
    Routine? waiting;

    protected override void WhenCreated()
    {
        foreach (var button in myButtons)
        {
            button.OnTouchDown += HandleTouchDown;
            button.OnTouchUp += HandleTouchUp;
        }
    }

    void HandleTouchDown()
    {
        myButtonDownCount++;
        if (myButtonDownCount == myButtons.Count) waiting = this.After(myStartDelay, OpenPrompt);
    }

    static void OpenPrompt() => LobbyRobotScreenUIRoot.Instance?.StartCommand();

    void HandleTouchUp()
    {
        myButtonDownCount--;
        waiting?.Stop();
    }
}
