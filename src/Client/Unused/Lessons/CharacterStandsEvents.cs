using Common;
using Engine;

namespace Client;

/// <summary>Somebody has ended an action of a kind and stands still.</summary>
public abstract class CharacterStandsEvent(MyActionType type) : GuideEventBase
{
    public string mySourcePath = "";

    protected override void StartImpl()
    {
        if (GuideManager.Find<MyCharacter>(mySourcePath) is not { } character) return;
        // Whoever ends a run slides a little before he stands.
        var slides = false;
        this.Listen(character.myActionAgent, nameof(ActionAgent.OnActionEnd), (SceneObject _, BaseAction? action, bool _) =>
        {
            if (action == null) return;
            var isMeant = action.myType == type || slides && action.myType == MyActionType.Slide;
            if (!isMeant) return;
            var moves = character.myMoveAgent.myMoving;
            slides = moves && action.myType == MyActionType.Move;
            if (!moves) Fire();
        });
    }
}

public sealed class CharacterMoveEndEvent() : CharacterStandsEvent(MyActionType.Move);
public sealed class CharacterTurnEndEvent() : CharacterStandsEvent(MyActionType.Turn);
