using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In a match the nearest hostile building slings a sack of sand at the player's hero while they fight a rival. Who stands it out
// is hurt; who steps aside has it burst before the rivals' feet, and whoever uses that moment for a great skill cheers their side
// on. Nobody steps aside on auto.
public abstract partial class SceneMobaBase
{
    private const long InSand = 306000017;
    private const float SackEvery = 7, InFight = 3, SandShare = 0.15f;

    private float nextSack;

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        if (isDungeons || IsOver || Time.Seconds < nextSack || CharacterManager.playerCS.Alive() is not { isDie: false } hero
            || !RivalsBeside(hero.Object.Position).Any()
            || TowerList.Where(static tower => tower.Alive()?.GetComponent<CharacterState>() is { isDie: false, groupIndex: Red })
                .MinBy(tower => Vector3.Distance(tower.Object.Position, hero.Object.Position))
                is not { IsSlinging: false } slinger
            || !GameLibrary.CanControlSwitch(hero.pm)) // nobody gets away while they reel
            return;
        nextSack = Time.Seconds + SackEvery;
        slinger.SlingAt(hero.Object.Position, hero, fallen =>
        {
            if (CharacterManager.Steered is not { } dodger || fallen.Covers(dodger.Object.Position)
                || RivalsBeside(fallen.Middle.From).ToArray() is not { Length: > 0 } rivals)
                return;
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("SackMissed"));
            foreach (var rival in rivals)
            {
                rival.AddStatesOf(InSand, dodger);
                rival.Hp((int)(rival.maxHp * SandShare), HUDType.DamagePlayer, true, dodger, false);
            }
        });
    }

    private IEnumerable<CharacterState> RivalsBeside(Vector3 place) =>
        herosRed.OfType<CharacterState>().Where(rival =>
            rival.IsStanding() && Vector3.Distance(rival.Object.Position, place) < InFight);

    private void LookForChance(CharacterState rival, CharacterState? attacker)
    {
        if (Cheer.IsEarned(rival, attacker))
            Cheer.Give(attacker!, herosBlue.OfType<CharacterState>().Where(static mate => mate.IsStanding()));
    }
}
