using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters a player who steers defends a small place: something warm in its middle with people around it, and a tower to each side. One sees all of it, and all of
// it can fall. On auto everything stands and holds out as its rows say.
public sealed partial class SceneTowerDefence
{
    /// <summary>The fire lies this share of the way from where the camp stood towards the line between its towers, and they stand so far beside it.</summary>
    private const float FireAhead = 0.7f, TowersAside = 3.75f;

    /// <summary>The team waits so far before it, on the player's side.</summary>
    private const float TeamBefore = 2.8f;

    /// <summary>Nobody has to be called who is this near.</summary>
    private const float SeesIt = 2.8f;

    /// <summary>Each blow behind the player's back costs a tower, or the fire, such a share of its health besides.</summary>
    private const float BlowCosts = 0.035f, FirePays = 0.02f;

    /// <summary>With so little left it holds out for some seconds more, once: who comes running comes in time, and then so much of it stands again.</summary>
    private const float LastBit = 0.16f, HoldsOut = 8, Saved = 0.2f;

    private const float ThingSize = 1.2f, LeastFire = 0.35f, Flickers = 0.14f;

    /// <summary>One looks at the whole place from so far away, and at a point so far before the fire: what lies nearer is under the buttons.</summary>
    private const float SeenFrom = 8.7f, SeenBefore = 0.35f, SeenAside = 0.15f;

    private const float SpeechSeconds = 2.5f;

    /// <summary>Whoever comes for a small place is seen at once, so far from its fire; and the last guest stays there.</summary>
    private const float ComesFrom = 7.6f, GuestStays = 2.5f;

    private const string Flames = "camp_flames";

    private static readonly Dictionary<int, (string Thing, string? Flames, string[] People)> Firesides = new()
    {
        [115] = ("thirteenth_fire", Flames, ["person-138", "person-121", "person-118", "person-130"]),
        [213] = ("great_lantern", null, ["person-114", "person-138", "person-119"]),
    };

    private readonly Dictionary<CharacterState, float> holding = [];
    private Campers? campers;
    private SceneObject? flames;

    /// <summary>All of a small place is in the picture, until its guest is alone.</summary>
    public override (Vector3 Middle, float From)? Overview => campers == null || Camp.Alive() is not { } fire || isDungeonsEnd || IsGuestAlone ? null
        : (fire.Object.Position + new Vector3(SeenAside, 0, -SeenBefore), SeenFrom);

    /// <summary>Where the last guest of a small place fights.</summary>
    internal (Vector3 Middle, float Far)? GuestsFloor => campers != null && Camp.Alive() is { } fire ? (fire.Object.Position, GuestStays) : null;

    /// <summary>How far they come along their line at once, to be seen.</summary>
    private float ToFireside(Vector3 begins) => BattleUtil.V3ToV2Dis(begins, Camp!.Object.Position) - ComesFrom;

    private bool IsGuestAlone => currentWaveId == maxWaveId && monsterList is [{ state: Modestatus.Boss }];

    /// <summary>The player has chosen, and is about to begin.</summary>
    private void DrawTogether()
    {
        if (!CharacterManager.IsSteered || !Firesides.TryGetValue(GameLibrary.dungeonId, out var fireside) || Camp == null || Tower1 == null || Tower2 == null)
            return;
        var (left, right) = (Tower1.Object.Position, Tower2.Object.Position);
        var fire = Vector3.Lerp(Camp.Object.Position, (left + right) / 2, FireAhead);
        var aside = Vector3.Normalize(BattleUtil.Flat(right - left)) * TowersAside;
        (Camp.Object.Position, Tower1.Object.Position, Tower2.Object.Position) = (fire, fire - aside, fire + aside);
        if (Camp.GetComponent<Tower_AI>()?.NormalState.Alive() is { } looks && looks.GetComponent<ModelRenderer>() is { } body)
        {
            body.Model = Resources.Load<Model>("models/" + fireside.Thing);
            looks.LocalScale = new Vector3(ThingSize) / Camp.Object.LocalScale;
            if (fireside.Flames is { } burns)
            {
                flames = new SceneObject("Flames", looks);
                flames.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/" + burns);
            }
        }

        var step = fire - Vector3.UnitZ * TeamBefore - PostOf(0);
        heroPosList = [.. heroPosList.Select(place => place + step)];
        for (var i = 0; i < mCurHero.Count; i++)
        {
            mCurHero[i].Object.Position = PostOf(i);
            if (mCurHero[i].GetComponent<TDHeroAI>() is { } mind)
                mind.bornPosition = PostOf(i);
        }

        campers = Campers.Gather(Camp.Object, fireside.People);
        alarm.Answered += Thank;
        foreach (var unit in Defended)
        {
            unit.OnBeAttack += _ => Suffer(unit);
            unit.OnDeadDmg += _ => HoldOut(unit); // three barrels at once would end it all within seconds
        }
    }

    /// <summary>Nobody is there to help: it goes fast.</summary>
    private void Suffer(CharacterState unit)
    {
        if (CharacterManager.Steered is not { } hero || unit.isDie || BattleUtil.ReachPos(hero.Object.Position, unit.Object.Position, SeesIt))
            return;
        unit.Hp((int)((unit == Camp ? FirePays : BlowCosts) * unit.maxHp), HUDType.DamageEnemy, false, null, false);
        if (!unit.isDie && unit.hpPercent <= LastBit)
            HoldOut(unit);
    }

    /// <summary>Once nobody can take the rest of it for some seconds.</summary>
    private void HoldOut(CharacterState unit)
    {
        if (!CharacterManager.IsSteered || !holding.TryAdd(unit, Time.Seconds + HoldsOut))
            return;
        unit.SetCurrentHp(Math.Max(unit.currentHp, (int)(LastBit * unit.maxHp)));
        unit.DamagePercent = 0;
        alarm.Hurry(unit, TI18N.GetLang("HoldsOut"));
    }

    /// <summary>Who came in time is cheered.</summary>
    private void Thank(CharacterState unit)
    {
        campers.Alive()?.Cheer();
        if (unit.DamagePercent > 0)
            return;
        unit.DamagePercent = 1;
        unit.Hp(-(int)(Saved * unit.maxHp), HUDType.Cure, false, null, false);
        campers.Alive()?.Call(TI18N.GetLang("JustInTime"), SpeechSeconds);
    }

    /// <summary>What is struck leans and trembles, the more the less is left of it.</summary>
    private void LookAfterFireside()
    {
        if (campers == null)
            return;
        campers.Watch(alarm.Calls);
        if (flames != null && Camp != null)
            flames.LocalScale = new Vector3(1, 1 + Flickers * MathF.Sin(Time.Seconds * 9) * MathF.Sin(Time.Seconds * 5.3f), 1) * (LeastFire + (1 - LeastFire) * Camp.hpPercent);
        foreach (var unit in Defended)
        {
            if (unit.DamagePercent == 0 && Time.Seconds > holding[unit])
                unit.DamagePercent = 1;
            if (unit != Camp && unit.GetComponent<Tower_AI>()?.NormalState.Alive() is { } body)
                body.LocalAngles = Lean(unit);
        }
    }

    private static Vector3 Lean(CharacterState tower)
    {
        const float most = 13, trembles = 1.6f, pace = 31, from = 0.75f;
        var need = Math.Clamp((from - tower.hpPercent) / from, 0, 1);
        return new Vector3(0, 0, need * most + (tower.DamagePercent == 0 ? trembles * MathF.Sin(Time.Seconds * pace) : 0));
    }
}
