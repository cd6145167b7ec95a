namespace Engine;

/// <summary>What one layer of an animator plays at present.</summary>
sealed class AnimatorLayer(Animator animator, AnimatorController.Layer data)
{
    /// <summary>A state that is being played, with the motion that it found.</summary>
    sealed class Playing(AnimatorController.State state, ModelClip? clip, Motion? motion)
    {
        public readonly AnimatorController.State State = state;
        public readonly ModelClip? Clip = clip;
        public readonly Motion? Motion = motion;
        public readonly float Length = clip?.Clip.Length ?? motion?.Length ?? 0;
        public float Time;

        /// <summary>Whether it has sent what happens right at its beginning.</summary>
        public bool HasBegun;

        /// <summary>Where in the motion it stands.</summary>
        public float Place => State.Loops && Length > 0 ? Time % Length : MathF.Min(Time, Length);
        public float Share => Length <= 0 ? 1 : Time / Length;
        public StateInfo Info => new(State.Name, State.Loops, Length, Share);
    }

    Playing? current, next;
    float fade, faded;
    BoneMask? mask;
    bool begun;

    public AnimatorController.Layer Data => data;
    public StateInfo Current => current?.Info ?? default;
    public StateInfo Next => next?.Info ?? default;
    public bool IsFading => next != null;

    public void Start()
    {
        if (data.Start is { } start) current = Play(data.States[start], 0, 0);
        TakeModel();
    }

    /// <summary>Goes on with the clips of the model that is shown now.</summary>
    public void TakeModel()
    {
        mask = data.Bones.Length > 0 ? animator.Model?.File?.Mask(data.Bones) : null;
        current = Again(current);
        next = Again(next);

        Playing? Again(Playing? old)
        {
            if (old == null) return null;
            var again = Play(old.State, 0, old.Time);
            again.HasBegun = old.HasBegun;
            return again;
        }
    }

    Playing Play(AnimatorController.State state, float share, float startSeconds)
    {
        var clip = state.Clip is { } name ? animator.Model?.FindClip(name) : null;
        var motion = clip == null && state.Clip != null ? Resources.FindIfThere<Motion>(state.Clip) : null;
        var playing = new Playing(state, clip, motion);
        playing.Time = share * playing.Length + startSeconds;
        return playing;
    }

    public void Go(AnimatorController.State state, float seconds, float share, float startSeconds)
    {
        var playing = Play(state, share, startSeconds);
        if (next != null) Finish();
        if (current == null || seconds <= 0)
        {
            var left = current;
            current = playing;
            if (begun) Tell(left, enters: false);
        }
        else
        {
            next = playing;
            (fade, faded) = (seconds, 0);
        }
        begun = true;
        Tell(playing, enters: true);
    }

    /// <summary>The state that was faded to takes the place of the other.</summary>
    void Finish()
    {
        var left = current;
        (current, next) = (next, null);
        Tell(left, enters: false);
    }

    void Tell(Playing? playing, bool enters)
    {
        if (playing == null) return;
        foreach (var hook in playing.State.Hooks)
            try
            {
                if (enters) hook.Entered(animator);
                else hook.Left(animator, playing.Info);
            }
            catch (Exception error) { Life.Report(animator, hook.GetType().Name, error); }
    }

    public void Advance(float seconds)
    {
        if (current == null) return;
        if (!begun)
        {
            // Only now, when all that was created together stands, does the first state begin.
            begun = true;
            Tell(current, enters: true);
        }
        Move(current, seconds);
        if (next != null)
        {
            Move(next, seconds);
            faded += seconds;
            if (faded >= fade) Finish();
        }
        // A state can lead through several others at once, but not round in circles.
        for (var steps = 0; steps < 8 && next == null; steps++)
            if (!TakeWay()) break;
    }

    void Move(Playing playing, float seconds)
    {
        var speed = playing.State.SpeedParameter is { } parameter ? animator.Parameter(parameter) : playing.State.Speed;
        var before = playing.Time;
        playing.Time = MathF.Max(before + seconds * speed, 0);
        if (playing.Motion is not { Calls.Count: > 0 } motion) return;
        foreach (var call in motion.Calls)
        {
            // In a motion that goes round, the next time that it comes by.
            var due = call.Time;
            if (playing.State.Loops && playing.Length > 0) due += MathF.Floor(before / playing.Length) * playing.Length;
            if (due < before && playing.State.Loops) due += playing.Length;
            // Whoever only looks at the beginning sees what happens right there, and not again when it goes on.
            var isAtStart = before == 0 && due == 0;
            var isDue = isAtStart ? !playing.HasBegun : due >= before && due < playing.Time;
            if (isDue) animator.Obj.Send(call.Message, call.Value);
        }
        playing.HasBegun = true;
    }

    bool TakeWay()
    {
        foreach (var way in data.FromAny)
            if (way.To != current!.State.Name && IsOpen(way)) return Take(way);
        foreach (var way in current!.State.Ways)
            if (IsOpen(way)) return Take(way);
        return false;
    }

    bool Take(AnimatorController.Way way)
    {
        animator.UseTriggers(way.Conditions);
        Go(data.States[way.To], way.Fade, 0, 0);
        return true;
    }

    bool IsOpen(AnimatorController.Way way)
    {
        if (way.At >= 0 && current!.Share < way.At) return false;
        foreach (var condition in way.Conditions)
            if (!condition.Holds(animator.Parameter(condition.Parameter))) return false;
        return true;
    }

    float FadeShare => next == null ? 0 : Math.Clamp(faded / fade, 0, 1);

    /// <summary>Says what this layer makes of the fields that its motions move.</summary>
    public void MoveFields()
    {
        Apply(current, 1 - FadeShare);
        Apply(next, FadeShare);

        void Apply(Playing? playing, float share)
        {
            if (playing?.Motion is not { } motion) return;
            foreach (var track in motion.Tracks)
            {
                var target = animator.TargetOf(track);
                target.Wanted += (track.Curve.Evaluate(playing.Place) - target.Below) * share;
            }
        }
    }

    public void Pose(Pose pose, Pose scratch, Pose blended, Pose rest)
    {
        if (current?.Clip == null && next?.Clip == null) return;
        blended.Set(data.Adds ? rest : pose);
        current?.Clip?.Sample(current.Place, blended);
        if (next != null)
        {
            scratch.Set(data.Adds ? rest : pose);
            next.Clip?.Sample(next.Place, scratch);
            blended.Blend(scratch, FadeShare);
        }
        if (data.Adds) pose.Add(blended, rest, mask);
        else pose.Blend(blended, 1, mask);
    }
}
