using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>When the player went on striking and nobody lost anything by it, nor left, or a skill met nobody: the one thing that nobody forgives a fight.</summary>
internal sealed class VainCount
{
    /// <summary>So many blows for at least so many seconds, of which less than this share of anybody's health came.</summary>
    private const int Blows = 3;
    private const float Long = 2, Moves = 0.003f, Pause = 1.5f, Together = 0.1f;

    /// <summary>Whoever was knocked down strikes on after so long; later than that they had something else to do.</summary>
    private const float GetsUp = 3;

    private readonly List<string> stretches = [];
    private readonly Dictionary<CharacterState, float> shares = [];
    private float from, last, all;
    private int blows, skills;
    private string? at;

    /// <summary>By then a skill has met whom it meets.</summary>
    private const float Works = 3;

    private readonly Dictionary<int, (float At, float Far)> cast = [];
    private readonly List<string> missed = [];
    private int casts;

    /// <summary>Once a frame.</summary>
    public void Look(SceneBaseManager scene)
    {
        LookAtSkills(scene);
        foreach (var foe in scene.enemy.Where(static foe => foe != null && foe.state is Modestatus.Monster or Modestatus.Boss))
        {
            var now = foe.isDie || foe.GetComponent<FliesOff>() is { Enabled: true } ? 0 : foe.hpPercent;
            if (shares.TryAdd(foe, now))
            {
                foe.OnBeAttack += by => Note(scene, foe, by);
                foe.Glanced += by => Note(scene, foe, by);
            }

            if (shares[foe] - now >= Moves)
                End();
            if (shares[foe] - now >= Moves || now > shares[foe])
                shares[foe] = now;
        }
    }

    /// <summary>Which skills of the player's met nobody, and how far away the nearest foe stood then.</summary>
    private void LookAtSkills(SceneBaseManager scene)
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        foreach (var (site, one) in cast.ToArray())
        {
            if (Time.Seconds < one.At + Works)
                continue;
            cast.Remove(site);
            casts++;
            if (!hero.HasMetSince(site, one.At))
                missed.Add(string.Create(CultureInfo.InvariantCulture, $"{site} at {one.At:0} from {one.Far:0.0}{(FightTouch._instance.Alive()?.GetSkillBtn(site) is { isCD: true } ? "" : " given back")}"));
        }

        if (hero.LastCast is { Skill: { site: > 0 } skill, At: var at } && at >= Time.Seconds - Pause && !cast.ContainsKey(skill.site) && CharacterManager.IsOnlyForFoes(skill))
            cast[skill.site] = (at, scene.enemy.Where(static foe => foe.IsStanding()).Select(foe => BattleUtil.V3ToV2Dis(foe.Object.Position, hero.Object.Position)).DefaultIfEmpty(float.PositiveInfinity).Min());
    }

    /// <param name="start">When the fight began.</param>
    public string Tell(float start)
    {
        End();
        return (missed.Count == 0 ? $"all {casts} skills met somebody, " : $"{missed.Count} of {casts} skills met nobody ({string.Join(", ", missed)}), ") + (stretches.Count == 0 ? "no blow was in vain" : string.Create(CultureInfo.InvariantCulture, $"struck in vain for {all:0} s: {string.Join(", ", stretches)} (the fight began at {start:0})"));
    }

    private void End()
    {
        if (blows >= Blows && last - from >= Long)
        {
            all += last - from;
            stretches.Add(string.Create(CultureInfo.InvariantCulture, $"{last - from:0.0} s from {from:0} on at {at}{(skills > 0 ? $" with {skills} skills" : "")}"));
        }

        (blows, skills) = (0, 0);
    }

    private void Note(SceneBaseManager scene, CharacterState foe, CharacterState by)
    {
        if (by != CharacterManager.Steered)
            return;
        if (Time.Seconds > last + GetsUp)
            End();
        if (blows > 0 && Time.Seconds < last + Together)
            return;
        if (blows++ == 0)
            (from, at) = (Time.Seconds, foe.GetComponent<Boss_AI>() is { } mind ? string.Create(CultureInfo.InvariantCulture, $"{mind.Does} ({foe.hpPercent:P0}{(foe.MagicShields > 0 ? ", buttoned up" : "")})") : scene.CrowdDoes ?? "foes");
        skills += by.mCurSkillStatus >= SkillStatus.skill1 ? 1 : 0;
        last = Time.Seconds;
    }
}
