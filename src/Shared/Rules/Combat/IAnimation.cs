using System.Numerics;

namespace Common;

/// <summary>Whether a track starts again when it is over, or is stretched to a given time.</summary>
public enum TrackSampleType { Loop, Stretch }

/// <summary>A recorded movement.</summary>
public interface IAnimation
{
    /// <summary>Its length in seconds.</summary>
    float GetTotalTime();

    /// <summary>Where it is after some seconds. Before its start and after its end it stands still.</summary>
    void Sample(float time, out Vector3 pos, out Quaternion rotation, out Vector3 scale);

    /// <param name="totalTime">The seconds over which the track is stretched.</param>
    void Sample(float time, TrackSampleType type, float totalTime, out Vector3 pos, out Quaternion rotation, out Vector3 scale);
}
