using Engine;

namespace Client;

/// <summary>
/// Hidden shortcut that opens the command prompt on the robot's screen when certain buttons are held down together for some time.
/// </summary>
public sealed class RobotConsoleCommandButton : Component
{
    public List<RobotButton> myButtons;
    public float myStartDelay = 2;

    int myButtonDownCount;
    Routine? openRoutine;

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
        if (myButtonDownCount == myButtons.Count) openRoutine = this.After(myStartDelay, OpenPrompt);
    }

    static void OpenPrompt() => LobbyRobotScreenUIRoot.Instance?.StartCommand();

    void HandleTouchUp()
    {
        myButtonDownCount--;
        openRoutine?.Stop();
    }
}
