using Engine;

namespace Client;

/// <summary>Shows a mode on the robot's screen, and the lock on it while the player can't play it yet.</summary>
public sealed class RobotScreenGameLight : RobotLightObject
{
    /// <summary>Shown for a level that has no mark of its own.</summary>
    public SceneObject? myLock;

    /// <summary>The marks for certain levels.</summary>
    public List<int> myLevelList = [];
    public List<SceneObject> myLockList = [];

    public void SetLock(bool active, int activeLevel)
    {
        var own = myLevelList.IndexOf(activeLevel);
        for (var i = 0; i < myLockList.Count; i++) myLockList[i].Active = active && i == own;
        myLock?.Active = active && own < 0;
    }
}
