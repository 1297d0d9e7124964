/*
 * Turns deaths and hits into counts, announcements and morale. NoteAttacker fills hits whenever a
 * hero is damaged, and HandleKillInfo reads it once that hero falls, to find the helpers.
 * PrepareHero subscribes OnHeroDead, which calls HandleKillInfo, before ChangeMorale, so a fall is
 * counted and announced before Hearten raises the max health. Towers go through ChangeMorale and
 * CheckIfHero instead. Inside HandleKillInfo the order matters: Count raises the killer's numbers,
 * Announce reads them, and only then is the run of the fallen cleared.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Who beat whom: it is announced, counted, and strengthens whoever did it.
public abstract partial class SceneMobaBase
{
    /// <summary>Points of morale: for beating a hero, for helping, and for what else falls.</summary>
    private const int ForHero = 5, ForHelp = 2, ForTower = 10, ForMonster = 1;

    /// <summary>
    /// Who hit a hero within so many seconds has helped; who beats another within so many does it at one stroke.
    /// </summary>
    private const float HelpSeconds = 10, StrokeSeconds = 5;
    /// <summary>
    /// Runs get a text of their own from 3 up to 7, which is also the last index of RunSprites.
    /// </summary>
    private const int Run = 3, Statue = 7;

    /// <summary>
    /// Indexed by the length of the run, capped at Statue.
    /// </summary>
    private static readonly string[] RunSprites = ["jisha", "jisha", "jisha", "dasha", "sharem", "wuren", "hengsao", "tianxia"];
    /// <summary>
    /// Indexed by kills at one stroke. The two empty places are not reached, since Announce looks
    /// here only from 2 up.
    /// </summary>
    private static readonly string[] StrokeSprites = ["", "", "shuangsha", "sansha", "sisha", "wusha"];

    /// <summary>When somebody last hit a hero.</summary>
    private readonly Dictionary<(CharacterData Hit, CharacterData Attacker), float> hits = [];
    /// <summary>
    /// Counts the fallen of both sides, even those without a killer, so the first kill is announced
    /// as such only if no hero fell before it.
    /// </summary>
    private int heroesBeaten;

    /// <summary>What the end of a unit is worth.</summary>
    protected virtual int MoraleFor(CharacterState dead) => dead.state switch
    {
        Modestatus.Player or Modestatus.NpcPlayer => ForHero,
        Modestatus.Tower => ForTower,
        Modestatus.Monster => ForMonster,
        _ => 0,
    };

    /// <summary>Something has fallen: whoever did it gains heart, and of a tower all on their side do.</summary>
    protected void ChangeMorale(CharacterState dead)
    {
        // Zero points, as for kinds MoraleFor doesn't name, end it here, and so does a last
        // attacker who is gone.
        var points = MoraleFor(dead);
        if (points == 0 || dead.LastAttackBy.Alive() is not { } last)
            return;
        Hearten(HeroOf(last), points);
        if (dead.state == Modestatus.Tower)
        {
            // Goes by side and not by nearness: heroes in agents whose group differs from the
            // tower's gain, wherever they stand.
            foreach (var unit in agents.Where(unit => BattleUtil.IsHeroTarget(unit) && unit.groupIndex != dead.groupIndex))
                Hearten(unit, points);
        }

        RefreshInfo();
    }

    /// <summary>A hero has fallen: counts it for all who had a part in it, and tells everybody.</summary>
    protected void HandleKillInfo(CharacterState fallen)
    {
        var dead = fallen.CharData!;
        if (fallen.LastAttackBy.Alive()?.CharData is { } killer)
        {
            // The killer is no helper of their own kill. The window is open at its end: a hit 9.9
            // seconds ago counts, one 10 seconds ago doesn't.
            var aids = hits.Where(hit =>
                hit.Key.Hit == dead && hit.Key.Attacker != killer && Time.Seconds - hit.Value < HelpSeconds)
                .Select(static hit => hit.Key.Attacker).ToList();
            Count(killer);
            foreach (var helper in aids)
            {
                helper.mobaAidCount++;
                helper.mobaMorale += ForHelp;
            }

            Announce(dead, killer, aids);
            // Announced when no other hero of the fallen one's side is alive, and only in matches
            // with more than one hero on the blue side.
            if (herosDataBlue.Count > 1 && !agents.Exists(unit =>
                unit != fallen && !unit.isDie && BattleUtil.IsHeroTarget(unit) && unit.groupIndex == fallen.groupIndex))
                AddKoInfo(Localization.Get("MobaAllKill"), "tuanmie", dead, killer, [], MobaKOInfoType.allKill);
        }

        // Runs without a killer too. Both the reset of the run and the count of the beaten must
        // follow Announce, which needs the old values for the ended run and the first kill.
        dead.mobaDeathCount++;
        dead.mobaSerialKillCount = 0;
        heroesBeaten++;
    }

    /// <summary>
    /// The killer's run is copied as it stands now, so Count must have run before; later kills
    /// don't alter a waiting entry. Without the panel the entry is dropped.
    /// </summary>
    protected static void AddKoInfo(string desc, string spName, CharacterData dead, CharacterData killer,
        List<CharacterData> aids, MobaKOInfoType type) =>
        SceneUIManager.instance.Alive()?.MobaKoInfo.Alive()?.KoInfosToPlay.Add(new MobaKOInfo
        {
            killDesc = desc, killSpName = spName, decedent = dead, killer = killer, aids = aids, type = type,
            SerialKillCount = killer.mobaSerialKillCount, ShowAid = aids.Count > 0,
        });

    /// <summary>The hero to whose credit something goes: guests fight for who called them.</summary>
    private static CharacterState? HeroOf(CharacterState unit) =>
        BattleUtil.IsHeroTarget(unit) ? unit : unit.state == Modestatus.SummonHero ? unit.Master.Alive() : null;

    /// <summary>
    /// A fallen hero gets the points but no new health, as Return resets morale and sets max health
    /// anyway. For the living, InitMaxHp must follow the change of morale and the bar comes last.
    /// </summary>
    private static void Hearten(CharacterState? unit, int points)
    {
        if (unit == null)
            return;
        unit.CharData!.mobaMorale += points;
        if (unit.isDie)
            return;
        unit.InitMaxHp();
        unit.RefreshHpBar();
    }

    private static void Count(CharacterData killer)
    {
        killer.mobaMorale += ForHero;
        killer.mobaKillCount++;
        killer.mobaSerialKillCount++;
        killer.mobaMultiKillCount++;
        // Each kill restarts the window: kills at 0, 4 and 8 seconds make three at one stroke. If
        // the old timer stayed, it would clear the count at 5.
        CDTimer.GetInstance().RemoveCD(killer.mobaMultiKillCD);
        killer.mobaMultiKillCD = CDTimer.GetInstance().AddCD(StrokeSeconds, (_, _) => killer.mobaMultiKillCount = 0);
    }

    private void Announce(CharacterData dead, CharacterData killer, List<CharacterData> aids)
    {
        // Two or more at one stroke are told alone: first kill, run and ended run are then left
        // out.
        if (killer.mobaMultiKillCount is > 1 and var stroke)
        {
            // Two reads MobaKillNum2, three reads ChineseNum3. Beyond five there is no sprite, and
            // jisha stands in.
            var number = Localization.Get((stroke == 2 ? "MobaKillNum" : "ChineseNum")
                + stroke.ToString(CultureInfo.InvariantCulture));
            Tell(string.Format(CultureInfo.InvariantCulture, Localization.Get("MobaMultiKill"), number),
                StrokeSprites.ElementAtOrDefault(stroke) ?? "jisha", MobaKOInfoType.multiKill);
            return;
        }

        // Count has already run, so this is at least 1. A run of 2 uses the text of 1, and a run
        // of 9 the text and sprite of 7.
        var run = Math.Min(killer.mobaSerialKillCount, Statue);
        if (heroesBeaten == 0)
            Tell(Localization.Get("MobaFirstKill"), "yixue", MobaKOInfoType.firstKill);
        else
            Tell(Localization.Get("MobaKillCount" + (run < Run ? 1 : run).ToString(CultureInfo.InvariantCulture)),
                RunSprites[run], MobaKOInfoType.serialKill);
        // Compares the uncapped count, so this comes at exactly 7 and not again at 8.
        if (killer.mobaSerialKillCount == Statue)
            Tell(Localization.Get("MobaKillGodLike"), "chaoshen", MobaKOInfoType.chaoshenKill);
        if (dead.mobaSerialKillCount >= Run)
            Tell(Localization.Get("MobaEndKill"), "zhongjie", MobaKOInfoType.endKill);

        void Tell(string text, string picture, MobaKOInfoType type) => AddKoInfo(text, picture, dead, killer, aids, type);
    }

    /// <summary>
    /// Asks about the last attacker themselves, not through HeroOf as morale does.
    /// </summary>
    private static void CheckIfHero(CharacterState tower)
    {
        if (tower.LastAttackBy.Alive() is { CharData: { } killer } last && BattleUtil.IsHeroTarget(last))
            AddKoInfo(Localization.Get("MobaTowerKill"), "cuihui", tower.CharData!, killer, [], MobaKOInfoType.towerKill);
    }

    private void NoteAttacker(CharacterState hit, CharacterState? attacker)
    {
        // A summoned hero's hit is noted for their master. A new hit by the same attacker
        // overwrites the time, so the latest one decides about help.
        if (attacker != null && HeroOf(attacker) is { CharData: { } data })
            hits[(hit.CharData!, data)] = Time.Seconds;
    }
}
