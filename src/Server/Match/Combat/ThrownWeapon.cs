using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>A thrown weapon. It stays where it lands, and breaks if it is worn out.</summary>
sealed class ThrownWeapon : Projectile
{
    readonly WeaponEntity weapon;
    readonly WeaponFlyActionEntity action;

    public ThrownWeapon(SkillCast cast, int index) : base(cast, index)
    {
        weapon = cast.Weapon!;
        var throwInfo = weapon.WeaponInfo.ThrowInfo!;
        action = new WeaponFlyActionEntity
        {
            SourceEntityId = cast.Source!.Id, SkillId = cast.Skill.Id,
            StartPos = StartPos, StartRot = Space.Rotation(throwInfo.Rotation), Rot = Space.LookAlong(Dir),
            Speed = GetTrackSpeed(throwInfo.Track), RotSpeed = throwInfo.RotSpeed, Dist = Length, TrackName = throwInfo.Track,
            Scale = Formula.THROW_WEAPON_SCALE(cast.Props, weapon.Scale), Raycast = throwInfo.Raycast,
            // Clients drop the weapon where it hits something, unless this is set.
            Penetrate = throwInfo.Penetrate || !((HitInfoTrack)Info).EndWhileHit,
            // Only throwing wears the weapon out; deflecting it doesn't.
            Cost = cast.Action == null ? 0 : throwInfo.Cost,
        };
        Match.Actions.Start(weapon, action);
    }

    public override bool Step() => weapon.IsRunning(action) && base.Step();

    protected override (Vector3 Pos, bool HasEnded) Advance(float seconds)
    {
        if (action.TrackName == "") return base.Advance(seconds);
        var (pos, _, hasEnded) = action.StateAt(Match.Scheduler.SecondsSince(action.StartTime));
        return (pos, hasEnded);
    }

    public override void End()
    {
        if (IsDeflected) return;
        base.End();
        if (weapon.IsRunning(action))
            Match.Actions.Stop(weapon, action, Match.Holding.PlaceOnGround(weapon, action, Pos, Cast.Skill.Rot));
        if (weapon.Quality <= 0) Match.Break(weapon, Cast.Source);
    }

    protected override void ContinueDeflected(SkillCast deflector)
    {
        // A bomb may have exploded in the same step, so there may be nothing left to deflect.
        if (!Match.Game.HasEntity(weapon.Id)) return;
        var deflected = Match.Skills.CreateDeflected(Cast, CastOrigin(deflector.Skill.Rot), deflector);
        Match.Skills.Run(new ThrownWeapon(deflected, Index));
    }

    /// <summary>Returns the speed at which to play a track, so that the weapon flies along it as fast as it would without one.</summary>
    float GetTrackSpeed(string trackName)
    {
        if (trackName == "" || AnimationManager.Instance.GetAnimationData(trackName) is not { } track) return Speed;
        const int Pieces = 60;
        var (trackLength, previous) = (0f, Vector3.Zero);
        for (var i = 0; i <= Pieces; i++)
        {
            track.Sample(track.GetTotalTime() * i / Pieces, out var pos, out _, out _);
            if (i > 0) trackLength += Vector3.Distance(previous, pos);
            previous = pos;
        }
        return trackLength <= 0 ? Speed : Speed * track.GetTotalTime() / (trackLength * Length / WeaponFlyActionEntity.TrackLength);
    }
}
