using System.Numerics;

namespace Common;

/// <summary>A movement recorded at 60 frames per second.</summary>
public sealed class AnimationData(Vector3[] posList, Quaternion[] rotationList, Vector3[] scaleList) : IAnimation
{
    const float FrameTime = 1f / 60;

    public Vector3[] PosList => posList;
    public Quaternion[] RotationList => rotationList;
    public Vector3[] ScaleList => scaleList;

    public int GetFrameCount() => posList.Length;

    public float GetTotalTime() => (posList.Length - 1) * FrameTime;

    public void Sample(float time, out Vector3 pos, out Quaternion rotation, out Vector3 scale)
    {
        time = Math.Max(time, 0);
        var frame = (int)(time / FrameTime);
        if (time >= GetTotalTime() || frame >= posList.Length - 1)
        {
            (pos, rotation, scale) = (posList[^1], rotationList[^1], scaleList[^1]);
            return;
        }
        var t = time / FrameTime - frame;
        pos = Vector3.Lerp(posList[frame], posList[frame + 1], t);
        rotation = Quaternion.Normalize(rotationList[frame] * (1 - t) + rotationList[frame + 1] * t);
        scale = Vector3.Lerp(scaleList[frame], scaleList[frame + 1], t);
    }

    public void Sample(float time, TrackSampleType type, float totalTime, out Vector3 pos, out Quaternion rotation, out Vector3 scale)
    {
        time = Math.Max(time, 0);
        var length = GetTotalTime();
        time = type switch
        {
            TrackSampleType.Stretch => totalTime == 0 ? 0 : time * (length / totalTime),
            TrackSampleType.Loop => length == 0 ? 0 : time % length,
            _ => time,
        };
        Sample(time, out pos, out rotation, out scale);
    }
}
