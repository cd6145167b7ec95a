using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>The motion of one character: the course that it is on and how far it has followed it.</summary>
sealed class Walker(CharacterEntity character)
{
    MoveCourse course;
    Vector3 covered;
    float time;

    public CharacterEntity Character => character;
    public Leash Leash { get; } = new(character.Pos);

    /// <summary>Where it would be if nobody had stood in its way. The player's client may have seen them elsewhere.</summary>
    public Vector3 Unhindered { get; set; } = character.Pos;

    /// <summary>The move or slide that it carries out; none while it stands.</summary>
    public ActionEntity? Action { get; private set; }

    public Vector3 Velocity => Action == null ? Vector3.Zero : course.VelocityAt(time);
    public bool IsOver => Action is SlideActionEntity && course.IsOverAt(time);

    public void Begin(ActionEntity action, MoveCourse newCourse) => (Action, course, covered, time) = (action, newCourse, Vector3.Zero, 0);

    public void End() => Action = null;

    /// <summary>The way to go in the next moment.</summary>
    public Vector3 Advance(float seconds)
    {
        time += seconds;
        var all = course.DisplacementAt(time);
        var way = all - covered;
        covered = all;
        return way;
    }

    /// <summary>Makes the record of the motion say how it goes on from here.</summary>
    public void RefreshRecord()
    {
        var velocity = Velocity;
        if (Action is SlideActionEntity slide) (slide.StartPos, slide.NSpd, slide.NDir) = (character.Pos, velocity.Length(), Space.Normal(velocity));
        if (Action is not MoveActionEntity move) return;
        var along = Vector3.Dot(velocity, move.Dir);
        var aside = velocity - move.Dir * along;
        (move.StartPos, move.StartSpd, move.NSpd, move.NDir) = (character.Pos, along, aside.Length(), Space.Normal(aside));
    }
}
