using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Keeps the camera of a match on the local player's character or on another object that is observed, and smooths sudden jumps. Runs late
/// in the frame, when everything has moved.
/// </summary>
[LateOrder(50)]
public sealed class FollowCameraController : Component
{
    /// <summary>Units per second. Anything faster counts as a jump.</summary>
    const float MaxRunSpeed = 20;

    const float MinDistChange = 0.1f;

    Vector3 myPreFollowPos, myMoveStartPos;
    double myMoveStartTime, myDistStartTime;
    bool myMoveStart, myDistStart;
    float myPreDist;
    BodyMotion? myBody;

    public Camera myCamera;

    /// <summary>Settings by the player's faction. Factions beyond the end of the list use the last setting.</summary>
    public List<CameraSetting> mySettingList = [];

    /// <summary>Duration of a smooth change of position or distance, in seconds.</summary>
    public float mySmoothMoveTime = 0.5f, myDistMoveTime = 0.5f;

    public static FollowCameraController? Instance { get; private set; }

    /// <summary>Raised when another object is observed; null means the local player's character.</summary>
    public event Action<SceneObject?>? OnObserve;

    public event Action? OnInit;

    public bool myInit { get; private set; }
    public SceneObject? myFollow { get; set; }
    public SceneObject? myObserve { get; private set; }

    /// <summary>The regular setting. Input directions depend on its yaw, even while another setting replaces it.</summary>
    public CameraSetting mySetting { get; set; } = new();

    public CameraSetting? myTempSetting { get; set; }

    /// <summary>Offset of the camera along its own axes, used to shake it.</summary>
    public Vector3 myOffset { get; set; }

    public bool myAllowSmoothMove { get; set; } = true;

    /// <summary>Stops the camera where it is. An observed object is still followed.</summary>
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

    void UpdateCharacter(MyCharacter? previous, MyCharacter? current)
    {
        UpdateSetting();
        myFollow = MeManager.MainCharacter?.Obj;
        myBody = myFollow?.FindInChildren<BodyMotion>();
        // Jump to a new character instead of moving there smoothly.
        if (myFollow != null) myPreFollowPos = myFollow.Position + mySetting.offset;
        myInit = true;
        OnInit?.Invoke();
    }

    /// <summary>Observes another object instead of the local player's character.</summary>
    /// <param name="setting">Null for the setting of the player's faction.</param>
    public void Observe(SceneObject? obj, CameraSetting? setting)
    {
        myObserve = obj;
        // If the distance is still changing, continue from the current one.
        if (myDistStart) myPreDist = myCamera.FocusDistance;
        myMoveStart = myDistStart = false;
        if (setting != null) mySetting = setting;
        else UpdateSetting();
        OnObserve?.Invoke(myObserve);
    }

    public void StopObserve() => Observe(null, null);

    /// <summary>Uses the setting of the player's faction. Does nothing outside a match, where the player has none.</summary>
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

    /// <summary>
    /// Computes the camera's position for this frame. Call it once per frame, because it also advances the smooth movements.
    /// </summary>
    public void CalcCameraPos(out Vector3 position, out Quaternion rotation)
    {
        var setting = GetCurrentSetting();
        rotation = Space.Rotation(setting.roll, setting.yaw, 0);
        // After the jump out of the plane, follow the falling body instead of waiting on the ground.
        var fallHeight = FollowObj == myFollow && myBody.IsAlive() ? myBody.FallHeight : 0;
        myPreFollowPos = SmoothPosition(FollowObj!.Position + setting.offset + fallHeight * Vector3.UnitY);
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
