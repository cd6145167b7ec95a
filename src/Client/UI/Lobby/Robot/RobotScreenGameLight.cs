using Engine;

namespace Client;

/// <summary>Light that shows a game mode on the robot's screen, with a lock if the player can't play the mode yet.</summary>
public sealed class RobotScreenGameLight : RobotLightObject
{
    /// <summary>Lock for levels that have no lock of their own.</summary>
    public SceneObject? myLock;

    /// <summary>Levels that have a lock of their own.</summary>
    public List<int> myLevelList = [];

    /// <summary>Lock for each level in <see cref="myLevelList"/>.</summary>
    public List<SceneObject> myLockList = [];

    public void SetLock(bool active, int activeLevel)
    {
        var lockIndex = myLevelList.IndexOf(activeLevel);
        for (var i = 0; i < myLockList.Count; i++) myLockList[i].Active = active && i == lockIndex;
        myLock?.Active = active && lockIndex < 0;
    }
}
