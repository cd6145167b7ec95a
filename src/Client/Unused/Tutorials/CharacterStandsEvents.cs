using Common;
using Engine;

namespace Client;

/// <summary>Base class for events that fire when a character has ended an action of a certain type and stands still.</summary>
public abstract class CharacterStandsEvent(MyActionType type) : GuideEventBase
{
    public string mySourcePath = "";

    protected override void StartImpl()
    {
        if (GuideManager.Find<MyCharacter>(mySourcePath) is not { } character) return;
        // After a run, a character slides a little, so wait for the end of the slide.
        var isSliding = false;
        this.Listen(character.myActionAgent, nameof(ActionAgent.OnActionEnd), (SceneObject _, BaseAction? action, bool _) =>
        {
            if (action == null) return;
            var isExpected = action.myType == type || isSliding && action.myType == MyActionType.Slide;
            if (!isExpected) return;
            var isMoving = character.myMoveAgent.myMoving;
            isSliding = isMoving && action.myType == MyActionType.Move;
            if (!isMoving) Fire();
        });
    }
}

public sealed class CharacterMoveEndEvent() : CharacterStandsEvent(MyActionType.Move);
public sealed class CharacterTurnEndEvent() : CharacterStandsEvent(MyActionType.Turn);
