using System.Numerics;

namespace Common;

/// <summary>Whether a movement starts again when it ends, or is stretched to a given duration.</summary>
public enum TrackSampleType { Loop, Stretch }

/// <summary>A recorded movement.</summary>
public interface IAnimation
{
    /// <summary>Returns the length in seconds.</summary>
    float GetTotalTime();

    /// <summary>
    /// Returns position, rotation and scale at a time in seconds. Before its start and after its end, the movement stands still.
    /// </summary>
    void Sample(float time, out Vector3 pos, out Quaternion rotation, out Vector3 scale);

    /// <param name="totalTime">The duration in seconds to which the movement is stretched.</param>
    void Sample(float time, TrackSampleType type, float totalTime, out Vector3 pos, out Quaternion rotation, out Vector3 scale);
}
