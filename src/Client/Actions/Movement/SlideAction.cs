/*
 * Starts a slide on the MoveAgent, which does the moving, and ends once the agent clears
 * mySliding.
 */
using Common;

namespace Client;

/// <summary>A slide that slows down to a stop.</summary>
public class SlideAction : CharacterAction
{
    MoveAgent Agent => myCharacter!.myMoveAgent;

    protected override void StartImpl()
    {
        var slide = (SlideActionEntity)myEntity;
        // The local player's own slide, begun when its move stopped, continues instead.
        if (slide.UserMove && myCharacter == MeManager.MainCharacter) return;
        Agent.Slide(slide.StartPos, slide.NDir * slide.NSpd, slide.Dec);
    }

    protected override void UpdateImpl()
    {
        if (!Agent.mySliding) myShouldEnd = true;
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        // Passing the current position ends the slide without moving the character.
        if ((isBreak || myCharacter != MeManager.MainCharacter) && Agent.mySliding) Agent.EndSlide(myCharacter!.Obj.Position);
        if (myEndInfo is MoveActionEndInfo end) Agent.CorrectPosition(end.Pos);
    }
}
