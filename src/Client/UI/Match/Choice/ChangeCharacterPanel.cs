using Common;
using Engine;

namespace Client;

/// <summary>
/// Lets the player choose a toy and one of its skins during the match. Each choice is sent to the server immediately. The window closes
/// when the server gives the player the toy.
/// </summary>
public sealed class ChangeCharacterPanel : Component
{
    readonly Dictionary<int, UIModel?> myCharacterDict = [];
    UIModel? myCurrentObj;
    int mySelectedCharacterId;

    /// <summary>The latest choice sent to the server, which may not have answered yet.</summary>
    int myRequestedCharacterId;

    public Button myConfirmBtn;
    public Button? myCloseBtn;
    public SelectableUIExt myEnterButton;
    public CountdownUI myCountdownUI;
    public Bgm? myExitBgm;

    /// <summary>Shows the location of the match.</summary>
    public Image? myBgImage;
    public IconPrefab myEmptyIcon;
    public Text? myNameText;
    public ModelViewer myViewer;
    public SceneObject myModelSlot, myCharacterGo, mySkinGo;
    public MyToggleGroup myCharacterSelector;
    public CharacterGrid myCharacterGrid;
    public SkinList mySkinList;

    public Toggle mySkinToggle, myToyToggle;

    static GamePlayerInfo? Me => MeManager.Instance.FindGamePlayer(MeManager.MainPlayer!.Id);

    protected override void WhenCreated()
    {
        myConfirmBtn.Clicked += HandleConfirmClicked;
        myCloseBtn?.Clicked += HandleCloseClicked;
        myCharacterSelector.OnToggleSelected += CharacterToggleChangeHandler;
        mySkinToggle.Changed += HandleOnSkinToggle;
        mySkinList.OnSelected += skin => RequestCharacter(skin);
        if (MeManager.MainGame?.Info.PrepareBg is { Length: > 0 } background) myBgImage?.Sprite = ResourceManager.LoadSprite(background);
    }

    protected override void WhenEnabled()
    {
        var me = MeManager.Instance;
        var isFirst = MeManager.MainCharacter == null;
        myCountdownUI.Obj.Active = isFirst;
        myCloseBtn?.Obj.Active = !isFirst;
        if (isFirst) myCountdownUI.StartCountdown((int)TimeLeft);
        myToyToggle.IsOn = true;
        HandleOnSkinToggle(false);
        mySelectedCharacterId = myRequestedCharacterId = Me?.CharacterClassId ?? 0;
        // The grid contains only toys, so if the previous choice was a skin, select its toy.
        var toy = RewardInfo.Find(mySelectedCharacterId)?.CharacterId;
        var chosen = myCharacterGrid.myCharacterList.Find(unit => unit.CharacterInfo.ClassId == mySelectedCharacterId)
            ?? myCharacterGrid.myCharacterList.Find(unit => unit.CharacterInfo.ClassId == toy);
        // This sends no request, because the server already knows the choice.
        myCharacterSelector.CurrentToggle = chosen?.myToggle;
        this.Listen(me, nameof(me.OnCharacterUpdated), Close);
        Refresh();
        OperChangeCharacterStart.DoOperation((_, errCode) =>
        {
            if (errCode != 0) Close();
        });
    }

    static float TimeLeft
    {
        get
        {
            var startTime = MeManager.MainGame?.ChangeCharacterTime ?? 0;
            var elapsed = startTime > 0 ? TimeManager.Instance.CalcTimeElapsed(startTime) : 0;
            return MathF.Max(0, Const.CHANGE_CHARACTER_TIMEOUT - elapsed);
        }
    }

    void CharacterToggleChangeHandler(MyToggle? toggle)
    {
        if (toggle?.Obj.Get<CharacterUnit>() is { } unit)
            RequestCharacter(MeManager.MainPlayer!.GetSelectedSkin(unit.CharacterInfo.ClassId));
    }

    void RequestCharacter(int classId)
    {
        if (classId == myRequestedCharacterId) return;
        myRequestedCharacterId = classId;
        myConfirmBtn.Interactable = false;
        OperChangeCharacter.DoOperation(classId, (_, errCode) =>
        {
            if (!this.IsAlive()) return;
            myConfirmBtn.Interactable = true;
            if (errCode != 0)
            {
                if (myRequestedCharacterId == classId) myRequestedCharacterId = mySelectedCharacterId;
                return;
            }
            mySelectedCharacterId = classId;
            Refresh();
        });
    }

    void HandleOnSkinToggle(bool on)
    {
        (mySkinGo.Active, myCharacterGo.Active) = (on, !on);
        if (on) mySkinList.Init(mySelectedCharacterId);
    }

    void HandleConfirmClicked()
    {
        if (mySelectedCharacterId < 1)
        {
            MessageDialog.Popup(LanguageManager.Instance.GetText("msg_character_unselect"));
            return;
        }
        myConfirmBtn.Interactable = false;
        var toy = RewardInfo.Find(mySelectedCharacterId)?.CharacterId;
        var isNewLook = toy != null && mySelectedCharacterId != MeManager.MainPlayer!.GetSelectedSkin(toy.Value);
        if (isNewLook) OperPlayerCollectionEquip.DoOperation(mySelectedCharacterId);
        OperChangeCharacterEnd.DoOperation(true, (_, _) =>
        {
            if (this.IsAlive()) myConfirmBtn.Interactable = true;
        });
    }

    void HandleCloseClicked()
    {
        OperChangeCharacterEnd.DoOperation(false, static (_, _) => Me?.CharacterClassId = MeManager.MainCharacterEntity?.Info.ClassId ?? 0);
        Close();
    }

    void Close() => WindowManager.Instance.Close(Obj);

    void Refresh()
    {
        var isChosen = mySelectedCharacterId > 0;
        mySkinToggle.Interactable = isChosen;
        myEnterButton.Enable(isChosen, setGray: true);
        myEmptyIcon.SetVisible(!isChosen);
        myModelSlot.Active = isChosen;
        myCurrentObj?.Obj.Active = false;
        myCurrentObj = isChosen ? GetOrCreateModel(mySelectedCharacterId) : null;
        myNameText?.Content = isChosen ? GetName(mySelectedCharacterId) : "";
        myNameText?.Obj.Parent!.Active = isChosen;
        if (myCurrentObj == null) return;
        myCurrentObj.Obj.Active = true;
        myViewer.Init(myCurrentObj.Obj);
    }

    static string GetName(int classId) => LanguageManager.Instance.GetText(RewardInfo.Find(classId)?.Name);

    UIModel? GetOrCreateModel(int classId)
    {
        if (myCharacterDict.TryGetValue(classId, out var known)) return known;
        var model = UIModelManager.Instance?.InstantiateModel(classId);
        model?.Attach(myModelSlot);
        return myCharacterDict[classId] = model;
    }

    protected override void WhenDisabled() => myExitBgm?.Play();
}
