using Common;
using Engine;

namespace Client;

// Movements decided by the server: along a recorded track, by the hook of a weapon, or as a teleport.

/// <summary>Base class for movement along a recorded track.</summary>
public abstract class TrackAction : BaseAction
{
    double myStartTime;

    protected IAnimation? Track { get; private set; }

    protected void Begin(string trackName)
    {
        Track = AnimationManager.Instance.GetAnimationData(trackName);
        if (Track == null) LogUtils.Error($"There is no track {trackName}");
        myShouldEnd |= Track == null;
        myStartTime = Time.RealSeconds - TimeManager.Instance.CalcTimeElapsed(myEntity.StartTime);
    }

    protected float GetAnimationTime(float speed) => (float)(Time.RealSeconds - myStartTime) * speed;

    /// <summary>Enables or disables walking. Characters can't walk while a track moves them.</summary>
    protected void SetMoveEnabled(bool enabled) => (myObject as MyCharacter)?.myMoveAgent.SetMoveEnable(enabled);
}
