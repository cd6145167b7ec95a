using Common;
using Engine;

namespace Client;

/// <summary>Shows the ring round a character, unless the character is hidden, covered, knocked out, disabled or still appearing.</summary>
public sealed class FactionEffect : Component
{
    int myHideCount;
    MyCharacter? myCharacter;

    public SceneObject myContent;

    protected override void WhenStarted()
    {
        myCharacter = Obj.FindInParents<MyCharacter>();
        if (myCharacter == null)
        {
            LogUtils.Error("FactionEffect not attach to character.");
            return;
        }
        var agent = myCharacter.myActionAgent;
        foreach (var action in agent.myCurrentActionList) Started(Obj, action);
        agent.OnActionStart += Started;
        agent.OnActionEnd += Ended;
        myCharacter.OnVisibleUpdated += _ => Refresh();
    }

    void Started(SceneObject obj, BaseAction action) => Count(action, 1);
    void Ended(SceneObject obj, BaseAction? action, bool isBreak) => Count(action, -1);

    void Count(BaseAction? action, int change)
    {
        if (action == null || !Hides(action)) return;
        myHideCount += change;
        Refresh();
    }

    static bool Hides(BaseAction action) => action.myType
        is MyActionType.Die or MyActionType.Disable or MyActionType.AppearAnimation or MyActionType.Hide or MyActionType.Covered;

    void Refresh() => myContent.Active = myHideCount == 0 && myCharacter!.Visible;
}
