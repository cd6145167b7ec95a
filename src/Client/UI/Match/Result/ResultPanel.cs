using Common;
using Engine;

namespace Client;

/// <summary>Base class for the windows that show the result of a match: toys in their poses, music, awards, and an exit.</summary>
/// <remarks>
/// The animations of the window determine when the toys take their poses, by setting <see cref="myDoPlayWin"/> or
/// <see cref="myDoPlayLose"/>.
/// </remarks>
public abstract class ResultPanel : Component
{
    public Animator myAnimator;
    public string myWinAnimation = "", myLoseAnimation = "";
    public SceneObject? myWinBgm, myLoseBgm;
    public Button myCloseBtn;

    /// <summary>Has its own exit button. If there are no awards, <see cref="myCloseBtn"/> is the exit.</summary>
    public AwardPanel? myAwardPanel;

    public bool myDoPlayWin, myDoPlayLose;

    readonly List<SceneObject> poses = [];
    bool myPlayWin, myPlayLose;

    protected bool myHasAward { get; private set; }

    protected abstract void PlayWin();
    protected abstract void PlayLose();
    protected abstract void HandleOnCloseClick();

    protected override void WhenCreated() => myCloseBtn.Clicked += HandleOnCloseClick;

    protected override void EachFrame()
    {
        if (myDoPlayWin && !myPlayWin)
        {
            myPlayWin = true;
            PlayWin();
        }
        else if (myDoPlayLose && !myPlayLose)
        {
            myPlayLose = true;
            PlayLose();
        }
    }

    protected override void WhenDestroyed()
    {
        foreach (var pose in poses) TriggerManager.EndTrigger(pose);
    }

    protected static UIModel? ShowModel(CharacterCompleteInfo character, SceneObject slot)
    {
        var model = UIModelManager.Instance!.InstantiateModel(character.CharacterInfo.ClassId);
        model?.Attach(slot);
        return model;
    }

    protected void Pose(UIModel? toy, int action)
    {
        if (toy.IsAlive()) AddPose(CompleteActionManager.Instance.PlayCompleteAction(toy.Obj, action));
    }

    protected void Pose(UIModel? toy, SceneObject pose)
    {
        if (toy.IsAlive()) AddPose(TriggerManager.Play(pose, toy.Obj));
    }

    void AddPose(SceneObject? pose)
    {
        if (pose != null) poses.Add(pose);
    }

    protected void PlayMusic(bool win)
    {
        if ((win ? myWinBgm : myLoseBgm) is { } music) music.Active = true;
    }

    protected void ShowAward(Dictionary<PlayerItemType, int>? awards, Dictionary<MoneyReason, int>? moneyReason)
    {
        myHasAward = awards is { Count: > 0 } && myAwardPanel != null;
        if (myHasAward) myAwardPanel!.Init(awards!, moneyReason);
    }

    public void Exit() => LobbyManager.Instance.ReturnToLobby();
}
