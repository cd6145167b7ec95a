using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Controller of the robot's lights and effects. The lights show what the lower corner buttons do and which game mode is selected.
/// </summary>
public sealed class RobotLight : PlayerUIBase
{
    public const string
        CONFIRM_CANCEL = "ConfirmCancel", RETURN_BACKSPACE = "ReturnBackspace", SHE_HE = "SheHe",
        PLAY_TEAM = "PlayTeam", PLAY_TEAM_GRAY = "PlayTeamGray";

    /// <summary>The light of one lower corner button.</summary>
    sealed class CornerLight
    {
        public string Name = "";
        public SceneObject? Light;
    }

    /// <summary>Button with which a new player wakes the robot.</summary>
    public ModelButton myBtnStart;

    /// <summary>Bones that the lights are attached to.</summary>
    public SceneObject myBoneLB, myBoneRB, myBoneScreen, myBoneHead;

    /// <summary>Names of the light sets for the lower corner buttons.</summary>
    public List<string> myBtnName = [];

    /// <summary>Template of the left and the right light in each set.</summary>
    public List<SceneObject> myBtnLightLB = [], myBtnLightRB = [];

    /// <summary>Light that is shown while the screen shows no game mode.</summary>
    public SceneObject? myScreenTopLight;

    public ModelButton myButtonLB, myButtonRB;

    /// <summary>Effect that is shown until a new player has woken the robot.</summary>
    public SceneObject? myStartEffect;

    readonly CornerLight leftLight = new(), rightLight = new();
    readonly Dictionary<SceneObject, SceneObject> myScreenEffectDict = [];
    SceneObject? myLightScreen, myLightScreenTop, myLightEmoji;
    string myScreenLightName = "";

    public static RobotLight? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        myBtnStart.OnClick += HandleStartClick;
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override void Init()
    {
        var isNew = MeManager.MainPlayer!.Name == "";
        myBtnStart.enableButton = isNew;
        if (isNew)
        {
            SetButtonLight(CONFIRM_CANCEL);
            SetScreenLight("", false, 0);
            if (myStartEffect != null) AddScreenEffect(Obj, myStartEffect);
            return;
        }
        SetButtonLight(PLAY_TEAM);
        if (SelectedMode is { } mode) SetMode(mode);
        Open(StartedBeforeLogin);
    }

    /// <summary>The selected game mode or, if there is none, the first one that the lobby offers.</summary>
    public static GameInfo? SelectedMode => MeManager.Instance.SelectedGameInfo ?? MatchLauncher.Modes.FirstOrDefault();

    /// <summary>Shows a game mode, with a lock if the player's level is too low.</summary>
    public void ShowMode(GameInfo mode)
    {
        SetMode(mode);
        OpenScreenInstantly();
    }

    void SetMode(GameInfo mode)
    {
        var level = FunctionLimitManager.Instance.GetGameLimit(mode.ClassId);
        SetScreenLight(mode.GameSelectorPrefab, MeManager.MainPlayer!.Level < level, level);
    }

    void HandleStartClick()
    {
        if (MeManager.MainPlayer is not { Name: "" }) return;
        myBtnStart.OnClick -= HandleStartClick;
        myBtnStart.enableButton = false;
        Open(true);
        RemoveScreenEffect(Obj);
    }

    /// <summary>Turns on all lights.</summary>
    public void Open(bool animate)
    {
        if (animate)
            foreach (var light in Obj.FindAllInChildren<RobotOpenLightObject>(includeInactive: true)) light.Open();
        foreach (var light in Obj.FindAllInChildren<RobotLightObject>(includeInactive: true)) light.Open(animate);
    }

    // ---- the lower corner buttons

    public void SetButtonLight(string name)
    {
        SetButtonLightLB(name);
        SetButtonLightRB(name);
    }

    public void SetButtonLightLB(string name)
    {
        if (name == PLAY_TEAM && FunctionLimitManager.Instance.IsTeamLimit(MeManager.MainPlayer!))
        {
            EnableButtonLB(false);
            name = PLAY_TEAM_GRAY;
        }
        SetCornerLight(leftLight, name, myBtnLightLB, myBoneLB);
    }

    public void SetButtonLightRB(string name) => SetCornerLight(rightLight, name, myBtnLightRB, myBoneRB);

    /// <summary>Changes the lights at both buttons and turns them on immediately.</summary>
    public void ChangeButtonLight(string name)
    {
        ChangeButtonLightRB(name);
        ChangeButtonLightLB(name);
    }

    public void ChangeButtonLightLB(string name)
    {
        SetButtonLightLB(name);
        OpenInstantly(leftLight.Light);
    }

    public void ChangeButtonLightRB(string name)
    {
        SetButtonLightRB(name);
        OpenInstantly(rightLight.Light);
    }

    void SetCornerLight(CornerLight corner, string name, List<SceneObject> lights, SceneObject bone)
    {
        if (name == corner.Name) return;
        corner.Name = name;
        if (lights.GetByKey(name, myBtnName) is not { } light) return;
        corner.Light?.Destroy();
        corner.Light = Attach(light, bone, visible: false);
    }

    public void EnableButtonLB(bool enable) => myButtonLB.enableButton = enable;
    public void EnableButtonRB(bool enable) => myButtonRB.enableButton = enable;

    public void EnableButton()
    {
        EnableButtonLB(true);
        EnableButtonRB(true);
    }

    public void DisableButton()
    {
        EnableButtonLB(false);
        EnableButtonRB(false);
    }

    // ---- the screen

    /// <param name="name">Template of the light for a game mode, or "" to show the image of the screen's camera.</param>
    /// <param name="activeLevel">Level that unlocks the mode.</param>
    public void SetScreenLight(string name, bool isLock, int activeLevel)
    {
        if (name != "" && name == myScreenLightName) return;
        myScreenLightName = name;
        myLightScreen?.Destroy();
        myLightScreen = null;
        if (name == "") ShowCameraOnScreen();
        else ShowLightOnScreen(name, isLock, activeLevel);
    }

    void ShowCameraOnScreen()
    {
        RobotScreenCamera.Instance?.EnableCamera(RobotScreenCameraFlag.Invisible);
        if (myScreenTopLight != null) myLightScreenTop ??= Attach(myScreenTopLight, myBoneScreen, visible: false);
    }

    void ShowLightOnScreen(string name, bool isLock, int activeLevel)
    {
        RobotScreenCamera.Instance?.DisableCamera(RobotScreenCameraFlag.Invisible);
        myLightScreenTop?.Destroy();
        myLightScreenTop = null;
        if (Templates.Find(name) is { } template)
        {
            myLightScreen = Attach(template, myBoneScreen, visible: false);
            myLightScreen.Get<RobotScreenGameLight>()?.SetLock(isLock, activeLevel);
        }
        if (isLock) DisableButton();
        else EnableButton();
        ChangeButtonLight(isLock ? PLAY_TEAM_GRAY : PLAY_TEAM);
    }

    /// <summary>Changes what the screen shows, without an animation.</summary>
    public void ChangeScreenLight(string name, bool isLock, int activeLevel)
    {
        SetScreenLight(name, isLock, activeLevel);
        OpenScreenInstantly();
    }

    void OpenScreenInstantly()
    {
        OpenInstantly(myLightScreen);
        OpenInstantly(myLightScreenTop);
    }

    public void PlayLightAnimation(string state) => myLightScreen?.Get<RobotScreenGameLight>()?.PlayAnimation(state);

    // ---- effects

    /// <summary>Adds an effect over the screen until its source removes it. Each source has at most one effect.</summary>
    public void AddScreenEffect(SceneObject source, SceneObject template)
    {
        RemoveScreenEffect(source);
        myScreenEffectDict[source] = Attach(template, myBoneScreen, visible: true);
    }

    public void RemoveScreenEffect(SceneObject source)
    {
        if (myScreenEffectDict.Remove(source, out var effect)) effect.Destroy();
    }

    /// <summary>Replaces the effect over the robot's head.</summary>
    public void SetEmojiEffect(SceneObject? template)
    {
        myLightEmoji?.Destroy();
        myLightEmoji = template == null ? null : Attach(template, myBoneHead, visible: true);
    }

    static SceneObject Attach(SceneObject template, SceneObject bone, bool visible) => template.Copy(bone, copy =>
    {
        (copy.LocalPosition, copy.LocalRotation, copy.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        copy.Active = visible;
    });

    static void OpenInstantly(SceneObject? light) => light.OrNull()?.Get<RobotLightObject>()?.Open(false);
}
