using System.Globalization;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>Many matches of robots at once, and what they had in their hands.</summary>
static class RobotSeries
{
    /// <summary>Loads the tables.</summary>
    /// <param name="only">None for all modes that one can choose.</param>
    public static List<int> Modes(int? only)
    {
        Host.Current = new Host();
        PracticeServer.LoadTables();
        var modes = from mode in GameManager.Instance.GameInfoDict.Values
                    where mode.NormalGame && ModeRules.IsSupported(mode.GameType)
                    where only == null || mode.ClassId == only
                    orderby mode.ClassId
                    select mode.ClassId;
        return [.. modes];
    }

    public static List<T> Play<T>(int count, int rank, Func<MatchSimulator, T> play)
    {
        var played = new T[count];
        var last = 0;
        var threads = Enumerable.Range(0, Math.Max(1, Environment.ProcessorCount / 2)).Select(_ => new Thread(PlayOn)).ToList();
        threads.ForEach(thread => thread.Start());
        threads.ForEach(thread => thread.Join());
        return [.. played];

        void PlayOn()
        {
            // A seed for each match: it goes the same way whichever thread plays it.
            for (var seed = Interlocked.Increment(ref last); seed <= count; seed = Interlocked.Increment(ref last))
            {
                using var robots = new MatchSimulator(seed, Log.Console, rank);
                played[seed - 1] = play(robots);
            }
        }
    }

    /// <param name="Minutes">For which somebody had it in his hand.</param>
    readonly record struct Worth(int Class, double Minutes, int Taken, double KnockOuts)
    {
        public double PerMinute => KnockOuts / Minutes;
        public double PerTaking => KnockOuts / Taken;
    }

    /// <summary>
    /// What each weapon was worth, also as a multiple of the middle one. What is thrown at once, like a bomb, is hardly ever held: for that
    /// only the knock-outs for each time it was taken tell anything.
    /// </summary>
    public static IEnumerable<Figure> Weapons(string name, List<Played> matches)
    {
        var weapons = (from weapon in matches.SelectMany(match => match.Weapons)
                       group weapon.Value by weapon.Key into uses
                       orderby uses.Key
                       let minutes = uses.Sum(use => use.Seconds) / 60.0
                       select new Worth(uses.Key, minutes, uses.Sum(use => use.Taken), uses.Sum(use => use.KnockOuts))).ToList();
        var real = weapons.FindAll(weapon => weapon is { Minutes: > 0, Taken: > 0 });
        var perMinute = Middle(weapon => weapon.PerMinute);
        var perTaking = Middle(weapon => weapon.PerTaking);
        foreach (var weapon in weapons)
        {
            var own = $"{name}.{(weapon.Class == 0 ? "bare" : weapon.Class)}";
            yield return new($"{own}.held", weapon.Minutes / matches.Count, "min a match");
            var (held, taken) = (Times(weapon.PerMinute / perMinute), Times(weapon.PerTaking / perTaking));
            if (weapon.Minutes > 0) yield return new($"{own}.knock_outs", weapon.PerMinute, $"a minute held{held}");
            if (weapon.Taken > 0) yield return new($"{own}.knock_outs_each", weapon.PerTaking, $"each time it was taken{taken}");
        }

        double Middle(Func<Worth, double> worth) => real.Count == 0 ? 0 : real.Select(worth).Order().ElementAt(real.Count / 2);
        static string Times(double times) => string.Create(CultureInfo.InvariantCulture, $", {times:0.##} times the middle weapon");
    }
}
