using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first three chapters a player who steers defends a small place: something warm in its middle with people around it, and a tower to each side. One sees all of it, and all of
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
    private const float BlowCosts = 0.052f, FirePays = 0.02f;

    /// <summary>Whoever goes where the arrow points gives back so much: that counts for more than luck.</summary>
    private const float ComesInTime = 0.22f;

    /// <summary>With so little left it holds out for some seconds more, once: who comes running comes in time, and then so much of it stands again.</summary>
    private const float LastBit = 0.16f, HoldsOut = 8, Saved = 0.2f;

    private const float LeastFire = 0.35f, Flickers = 0.14f;

    /// <summary>One looks at the whole place from so far away, and at a point so far before the fire: what lies nearer is under the buttons.</summary>
    private const float SeenFrom = 8.7f, SeenBefore = 0.35f, SeenAside = 0.15f;

    private const float SpeechSeconds = 2.5f;

    /// <summary>Whoever comes for a small place is seen at once, so far from its fire; and the last guest stays there.</summary>
    private const float ComesFrom = 7.6f, GuestStays = 2.5f;

    private const string Flames = "camp_flames";

    /// <summary>What the player has chosen stands there, as seen from the fire: one runs past it.</summary>
    private static readonly Vector3 HelpStands = new(-1.9f, 0, -1.5f);

    /// <summary>They get up so long after the last wave has begun: one has seen by then how many come. So many more come of each kind than on auto.</summary>
    private const float GetUpAfter = 2.2f;
    private const int MoreAtLast = 1;

    /// <summary>From the second wave on some come from the other side, too, while one is busy: so much later.</summary>
    private const float FlankAfter = 3.5f;

    private static readonly Dictionary<int, Fireside> Firesides = new()
    {
        [115] = new("thirteenth_fire", 1.2f, Flames, ["person-138", "person-121", "person-118", "person-130"], ["camp_ladder", "camp_saucepan", "camp_supper"], "alarm", 1, 3),
        [213] = new("great_lantern", 1.7f, null, ["person-114", "person-138", "person-119", "person-121"], ["camp_ladder", "camp_mirror", "tea_urn"], "hourglass", 1.5f, 6),
        [313] = new("great_clock", 1.4f, null, ["person-114", "person-138", "person-118", "person-130"], ["camp_ladder", "minute_glass", "tea_urn"], "hourglass", 1.3f, 5),
    };

    private readonly Dictionary<CharacterState, float> holding = [];
    private Campers? campers;
    private CampHelp? help;
    private SceneObject? flames;

    /// <summary>All of a small place is in the picture, until its guest is alone.</summary>
    public override (Vector3 Middle, float From)? Overview => campers == null || Camp.Alive() is not { } fire || isDungeonsEnd || IsGuestAlone ? null
        : (fire.Object.Position + new Vector3(SeenAside, 0, -SeenBefore), SeenFrom);

    /// <summary>Where the last guest of a small place fights.</summary>
    internal (Vector3 Middle, float Far)? GuestsFloor => campers != null && Camp.Alive() is { } fire ? (fire.Object.Position, GuestStays) : null;

    internal override ModelRenderer? Hungry(int turn) => campers.Alive()?.Hungry(turn);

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
            looks.LocalScale = new Vector3(fireside.Size) / Camp.Object.LocalScale;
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
        help = CampHelp.Put(this, fireside.Helps[Array.IndexOf(HelpsInOrder, newSkill)], fireside.Sign, fire + HelpStands);
        if (newSkill == TDNewSkillType.TowerImmunity)
            campers.Post(Towers.Select(static tower => tower.Object.Position - Vector3.UnitZ));
        campers.Cheer();
        campers.Call(TI18N.GetLang("Camp" + newSkill), SpeechSeconds);
        foreach (var unit in Defended)
        {
            unit.OnBeAttack += _ => Suffer(unit);
            unit.OnDeadDmg += _ => HoldOut(unit); // three barrels at once would end it all within seconds
        }
    }

    /// <summary>A wave begins: what was chosen greets it, and with the last one everybody gets up who still has a tower on their side.</summary>
    private void TellFireside()
    {
        if (campers == null)
            return;
        help.Alive()?.OnWave();
        if (currentWaveId == maxWaveId)
            CallLater(() => campers.Rise(seat => Towers.Exists(tower => !tower.isDie && Vector3.Dot(tower.Object.Position - Camp!.Object.Position, seat - Camp.Object.Position) >= 0),
                TI18N.GetLang("CampersRise"), SpeechSeconds), GetUpAfter);
    }

    /// <summary>The last guest comes for what burns in the middle, and is there at once.</summary>
    private void LeadToFireside(CharacterState guest)
    {
        const float near = 3.6f;
        if (campers == null || guest.state != Modestatus.Boss)
            return;
        var fire = Camp!.Object.Position;
        guest.Object.Position = fire + Vector3.Normalize(BattleUtil.Flat(guest.Object.Position - fire)) * near;
        guest.maxHp = (int)(guest.maxHp * Firesides[GameLibrary.dungeonId].GuestBears);
        guest.SetCurrentHp(guest.maxHp);
    }

    /// <summary>Who comes from one side alone has friends who try the other.</summary>
    private void SendFlank(TowerDefenceMonsterNode row)
    {
        List<TowerDefenceMonsterData>?[] lines = [row.monsterDataLine1, row.monsterDataLine2, row.monsterDataLine3];
        if (campers == null || row.waveId is 1 || row.waveId == maxWaveId || lines.Count(static line => line is not null) > 1)
            return;
        var from = Array.FindIndex(lines, static line => line is not null);
        var side = from == 0 ? 2 : 0;
        var who = lines[from]!.MaxBy(static entry => entry.count)!;
        CallLater(() =>
        {
            if (isDungeonsEnd)
                return;
            CreateMonsterGo([new() { id = who.id, level = who.level, attackType = who.attackType, count = Firesides[GameLibrary.dungeonId].Flank }], side, 0);
            Screen.view?.ShowLines(side == 0, false, side == 2);
        }, FlankAfter);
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
        alarm.Hurry(unit, NameOf(unit, isFalling: true));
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

    /// <param name="Thing">What is defended.</param>
    /// <param name="Helps">What stands there once it was chosen, in the order of the cards.</param>
    /// <param name="Sign">What one sees and hears when it dazes everybody.</param>
    /// <param name="GuestBears">The last guest bears so many times as much as on auto.</param>
    /// <param name="Flank">So many try the other side.</param>
    private sealed record Fireside(string Thing, float Size, string? Flames, string[] People, string[] Helps, string Sign, float GuestBears, int Flank);
}
