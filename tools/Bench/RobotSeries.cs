using System.Globalization;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>Plays many matches between robots in parallel, and evaluates their weapons.</summary>
static class RobotSeries
{
    /// <summary>Loads the tables, and returns the modes to play.</summary>
    /// <param name="only">The only mode to play, or null for all modes that players can choose.</param>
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
        var lastSeed = 0;
        var threads = Enumerable.Range(0, Math.Max(1, Environment.ProcessorCount / 2)).Select(_ => new Thread(PlayMatches)).ToList();
        threads.ForEach(thread => thread.Start());
        threads.ForEach(thread => thread.Join());
        return [.. played];

        void PlayMatches()
        {
            // Each match has its own seed, so it runs the same way whichever thread plays it.
            for (var seed = Interlocked.Increment(ref lastSeed); seed <= count; seed = Interlocked.Increment(ref lastSeed))
            {
                using var robots = new MatchSimulator(seed, Log.Console, rank);
                played[seed - 1] = play(robots);
            }
        }
    }

    /// <summary>Returns a percentage with its standard error, so that nobody mistakes chance for a difference.</summary>
    public static Figure Percentage<T>(string name, List<T> items, Func<T, bool> predicate)
    {
        var fraction = items.Count(predicate) / (double)items.Count;
        var error = 100 * Math.Sqrt(fraction * (1 - fraction) / items.Count);
        return new(name, 100 * fraction, string.Create(CultureInfo.InvariantCulture, $"% ± {error:0.#}"));
    }

    /// <param name="Minutes">How long toys held the weapon.</param>
    readonly record struct WeaponWorth(int Class, double Minutes, int PickUps, double KnockOuts)
    {
        public double PerMinute => KnockOuts / Minutes;
        public double PerPickUp => KnockOuts / PickUps;
    }

    /// <summary>
    /// Returns how effective each weapon was, also compared with the median weapon. Weapons that are thrown immediately, such as bombs, are
    /// hardly ever held, so only their knock-outs per pick-up are meaningful.
    /// </summary>
    public static IEnumerable<Figure> Weapons(string name, List<MatchSummary> matches)
    {
        var weapons = (from weapon in matches.SelectMany(match => match.Weapons)
                       group weapon.Value by weapon.Key into uses
                       orderby uses.Key
                       let minutes = uses.Sum(use => use.Seconds) / 60.0
                       select new WeaponWorth(uses.Key, minutes, uses.Sum(use => use.PickUps), uses.Sum(use => use.KnockOuts))).ToList();
        var usedWeapons = weapons.FindAll(weapon => weapon is { Minutes: > 0, PickUps: > 0 });
        var perMinute = Median(weapon => weapon.PerMinute);
        var perTaking = Median(weapon => weapon.PerPickUp);
        foreach (var weapon in weapons)
        {
            var prefix = $"{name}.{(weapon.Class == 0 ? "bare" : weapon.Class)}";
            yield return new($"{prefix}.held", weapon.Minutes / matches.Count, "min per match");
            var (held, taken) = (FormatRatio(weapon.PerMinute / perMinute), FormatRatio(weapon.PerPickUp / perTaking));
            if (weapon.Minutes > 0) yield return new($"{prefix}.knock_outs", weapon.PerMinute, $"per minute held{held}");
            if (weapon.PickUps > 0) yield return new($"{prefix}.knock_outs_each", weapon.PerPickUp, $"per pick-up{taken}");
        }

        double Median(Func<WeaponWorth, double> worth) =>
            usedWeapons.Count == 0 ? 0 : usedWeapons.Select(worth).Order().ElementAt(usedWeapons.Count / 2);
        static string FormatRatio(double ratio) => string.Create(CultureInfo.InvariantCulture, $", {ratio:0.##} times the median weapon");
    }
}
