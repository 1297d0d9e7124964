using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How somebody comes for a player who strikes from afar: he shows where he will be, and then he is there, past everybody. Each kind has a way of its own (<see cref="Of"/>). Whoever has stepped
/// aside finds him stuck for a moment.
/// </summary>
public abstract class Approach(CharacterState unit, CharacterState hero)
{
    /// <summary>Rows of a lane and of a circle on the ground.</summary>
    protected const long Lane = 306000003, Circle = 306000001;

    /// <summary>What it costs whom he meets, as a share of all health, before 1-4 less: whoever stands in their midst pays enough there.</summary>
    private const float Costs = 0.22f, FirstCosts = 0.1f, CostsInMidst = 0.12f;

    private const string Gull = "gw_003", Wasp = "gw_033";

    private readonly float begun = Time.Seconds;
    private SceneObject? ground;

    protected CharacterState Unit => unit;

    protected CharacterState Hero => hero;

    protected float Since => Time.Seconds - begun;

    protected float Tall { get; } = ThirdCamera.HeightOf(unit.Object);

    public bool HasMet { get; private set; }

    /// <summary>Who strikes from afar stays there, unless he has wings.</summary>
    public static bool IsFor(CharacterState unit) => !unit.IsShooter || unit.GetMobaName() is Gull or Wasp;

    /// <summary>The way of this kind.</summary>
    public static Approach Of(CharacterState unit, CharacterState hero) => unit.GetMobaName() switch
    {
        "gw_001" or "gw_030" => new Hops(unit, hero), // crabs, cuckoos
        Gull or Wasp => new Dives(unit, hero),
        "gw_073" or "gw_021" or "gw_031" => new Burrows(unit, hero), // ants, oysters, mushrooms
        "gw_020" when !StoryRules.RunsStraight => new Runs(unit, hero, 2), // anchors pass by, and back again
        _ => new Runs(unit, hero, 1),
    };

    /// <summary>Once a frame, until it says that he is there.</summary>
    public abstract bool Play();

    /// <summary>He is stopped, or himself again.</summary>
    public void End()
    {
        Pose(0, 0);
        ground.Alive()?.GetComponents<EffectBossWarn>().ForEach(static mark => mark.Cancel());
        ground.Alive()?.Destroy();
    }

    /// <summary>His friends who stand on it are knocked over.</summary>
    /// <param name="size">Half of its width, and its length.</param>
    protected EffectBossWarn Mark(long row, Vector3 place, float seconds, float yaw, Vector2 size)
    {
        ground = ground.Alive() ?? new SceneObject("Marks", EffectManager.EffectNip);
        var mark = ground.AddComponent<EffectBossWarn>();
        mark.Init(AISkillHandler.GetNode(row)!, unit, place, seconds, yaw, lands =>
        {
            if (lands.IsRound && lands.Meets(hero))
                Strike();
            Tumble.OnMark(unit, lands);
        }, size);
        return mark;
    }

    /// <summary>He is there: his red ground comes down now, and meets whoever stands on it.</summary>
    protected static void Land(EffectBossWarn mark)
    {
        if (!mark.IsFree)
            mark.Land();
    }

    /// <summary>He meets the player's hero, who is on his red ground: on what is round as it comes down, by itself.</summary>
    protected void Strike()
    {
        if (HasMet || hero.isDie)
            return;
        HasMet = true;
        var row = AISkillHandler.GetNode(Lane)!;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, row, unit);
        hero.HitForAtLeast((int)(HeroTeamScene.DearerForWhoStands() * (!hero.IsShooter ? CostsInMidst : StoryRules.MustLead ? Costs : FirstCosts) * hero.maxHp), row, unit, worth!);
    }

    /// <summary>He goes on to there.</summary>
    protected void GoTo(Vector3 place) => unit.pm!.FastMove(BattleUtil.Flat(place - unit.Object.Position), false);

    /// <summary>He is seen so high above his place, or in the ground.</summary>
    /// <param name="turns">How far he has turned over; a whole turn stands upright, and so does none, on the ground.</param>
    protected void Pose(float high, float turns = 1)
    {
        foreach (var skin in unit.GetSkins())
            skin.Alive()?.Roll(unit.Object.Forward, turns, Tall / 2, high);
    }
}
