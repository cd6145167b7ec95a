using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Keeps the camera of a match behind the own character, or behind somebody who is watched. It glides after sudden jumps. Late in the
/// frame: by then all have moved.
/// </summary>
[LateOrder(50)]
public sealed class FollowCameraController : Component
{
    /// <summary>Units a second. Whatever is faster jumps.</summary>
    const float MaxRunSpeed = 20;

    const float MinDistChange = 0.1f;

    Vector3 myPreFollowPos, myMoveStartPos;
    double myMoveStartTime, myDistStartTime;
    bool myMoveStart, myDistStart;
    float myPreDist;
    BodyMotion? myBody;

    public Camera myCamera;

    /// <summary>One for each side that the player can be on; the last one serves for all beyond.</summary>
    public List<CameraSetting> mySettingList = [];

    /// <summary>Seconds in which the camera glides to another place, and to another distance.</summary>
    public float mySmoothMoveTime = 0.5f, myDistMoveTime = 0.5f;

    public static FollowCameraController? Instance { get; private set; }

    /// <summary>Raised when something else is watched; gets none when it is the own character again.</summary>
    public event Action<SceneObject?>? OnObserve;

    public event Action? OnInit;

    public bool myInit { get; private set; }
    public SceneObject? myFollow { get; set; }
    public SceneObject? myObserve { get; private set; }

    /// <summary>The input's directions turn with this one, whatever takes its place for a while.</summary>
    public CameraSetting mySetting { get; set; } = new();

    public CameraSetting? myTempSetting { get; set; }

    /// <summary>Shifts the camera along its own axes, to shake it.</summary>
    public Vector3 myOffset { get; set; }

    public bool myAllowSmoothMove { get; set; } = true;

    /// <summary>Leaves the camera where it is. Whoever watches somebody else still sees him.</summary>
    public bool Pause { get; set; }

    public SceneObject? FollowObj => myObserve.OrNull() ?? myFollow.OrNull();

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        var isWatching = MeManager.MainObserveCharacterId >= 0;
        if (isWatching || MeManager.MainCharacter != null) UpdateCharacter(null, null);
        if (!isWatching) this.Listen(MeManager.Instance, nameof(MeManager.OnCharacterUpdated), UpdateCharacter);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    void UpdateCharacter(MyCharacter? before, MyCharacter? now)
    {
        UpdateSetting();
        myFollow = MeManager.MainCharacter?.Obj;
        myBody = myFollow?.FindInChildren<BodyMotion>();
        // The camera doesn't glide to a new character.
        if (myFollow != null) myPreFollowPos = myFollow.Position + mySetting.offset;
        myInit = true;
        OnInit?.Invoke();
    }

    /// <summary>Watches something else than the own character.</summary>
    /// <param name="setting">None for that of the player's side.</param>
    public void Observe(SceneObject? obj, CameraSetting? setting)
    {
        myObserve = obj;
        // Whoever looks elsewhere while the camera still glides is led there from where it is by then.
        if (myDistStart) myPreDist = myCamera.FocusDistance;
        myMoveStart = myDistStart = false;
        if (setting != null) mySetting = setting;
        else UpdateSetting();
        OnObserve?.Invoke(myObserve);
    }

    public void StopObserve() => Observe(null, null);

    /// <summary>Takes the setting of the player's side. Outside of a match he has none.</summary>
    public void UpdateSetting()
    {
        var side = MeManager.Faction;
        if (side >= 0) mySetting = mySettingList[Math.Min(side, mySettingList.Count - 1)];
    }

    public CameraSetting GetCurrentSetting() => myTempSetting ?? mySetting;

    protected override void LateFrame()
    {
        if (FollowObj == null || Pause && !myObserve.IsAlive()) return;
        CalcCameraPos(out var position, out var rotation);
        (Obj.Position, Obj.Rotation) = (position, rotation);
        myCamera.FieldOfView = GetCurrentSetting().fov;
        myCamera.FocusDistance = Vector3.Distance(position, myPreFollowPos);
    }

    /// <summary>Where the camera stands in this frame. Once a frame, for it also takes the glides a step on.</summary>
    public void CalcCameraPos(out Vector3 position, out Quaternion rotation)
    {
        var setting = GetCurrentSetting();
        rotation = Space.Rotation(setting.roll, setting.yaw, 0);
        // Whoever jumps out of the plane sees himself fall, rather than wait for himself on the floor.
        var above = FollowObj == myFollow && myBody.IsAlive() ? myBody.FallHeight : 0;
        myPreFollowPos = SmoothPosition(FollowObj!.Position + setting.offset + above * Vector3.UnitY);
        var dist = setting.dist;
        var scale = FollowObj.WorldScale.X;
        if (scale != 1) dist *= (scale - 1) * setting.distScale + 1;
        position = myPreFollowPos + Space.Rotate(rotation, new Vector3(0, 0, -SmoothDistance(dist)) + myOffset);
    }

    Vector3 SmoothPosition(Vector3 target)
    {
        if (myMoveStart) myMoveStart = Time.Seconds - myMoveStartTime < mySmoothMoveTime;
        else if (myAllowSmoothMove && Vector3.Distance(target, myPreFollowPos) > MaxRunSpeed * Time.Delta)
        {
            myMoveStart = true;
            myMoveStartTime = Time.Seconds - Time.Delta;
            myMoveStartPos = myPreFollowPos;
        }
        return myMoveStart ? Vector3.Lerp(myMoveStartPos, target, GetProgress(myMoveStartTime, mySmoothMoveTime)) : target;
    }

    float SmoothDistance(float dist)
    {
        if (myDistStart) myDistStart = Time.Seconds - myDistStartTime < myDistMoveTime;
        else if (myAllowSmoothMove && myPreDist != 0 && MathF.Abs(dist - myPreDist) > MinDistChange)
        {
            myDistStart = true;
            myDistStartTime = Time.Seconds - Time.Delta;
        }
        if (myDistStart) return float.Lerp(myPreDist, dist, GetProgress(myDistStartTime, myDistMoveTime));
        myPreDist = dist;
        return dist;
    }

    static float GetProgress(double start, float length)
    {
        DebugUtils.AssertPositive(length, "");
        return MathUtils.SmoothPercent((float)(Time.Seconds - start) / length, 1);
    }
}
