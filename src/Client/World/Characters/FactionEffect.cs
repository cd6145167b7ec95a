/*
 * Counts the running actions that hide the ring. Each refresh shows the ring if that count is 0
 * and the character is visible.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Shows the ring round a character, unless the character is hidden, covered, knocked out, disabled or still appearing.</summary>
public sealed class FactionEffect : Component
{
    /// <summary>
    /// A count and not a flag: if Die starts during Disable it is 2, and when one of them ends it
    /// is 1, so the ring stays hidden.
    /// </summary>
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
        // Counts actions that started before the handlers were attached. Otherwise their end would
        // take the count to -1, which also hides the ring.
        foreach (var action in agent.myCurrentActionList) ActionStartHandler(Obj, action);
        agent.OnActionStart += ActionStartHandler;
        agent.OnActionEnd += ActionEndHandler;
        myCharacter.OnVisibleUpdated += _ => Refresh();
    }

    void ActionStartHandler(SceneObject obj, BaseAction action) => UpdateHideCount(action, 1);
    void ActionEndHandler(SceneObject obj, BaseAction? action, bool isBreak) => UpdateHideCount(action, -1);

    void UpdateHideCount(BaseAction? action, int change)
    {
        if (action == null || !HidesRing(action)) return;
        myHideCount += change;
        Refresh();
    }

    static bool HidesRing(BaseAction action) => action.myType
        is MyActionType.Die or MyActionType.Disable or MyActionType.AppearAnimation or MyActionType.Hide or MyActionType.Covered;

    void Refresh() => myContent.Active = myHideCount == 0 && myCharacter!.Visible;
}
