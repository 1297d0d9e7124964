using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the player has chosen for a small camp stands there, and its people see to it: they mend what is looked after, greet each wave, or have a bowl of soup for whoever comes past.
/// </summary>
internal sealed class CampHelp : Component
{
    /// <summary>What nobody has struck for a moment gets back such a share of its health each second.</summary>
    private const float Unstruck = 1.5f, Mends = 0.006f;

    /// <summary>Whoever comes with a wave is greeted once they are seen, and stands there for a while.</summary>
    private const float Greets = 1.4f, Dazed = 1.5f;

    /// <summary>Who comes so near gets a bowl: what it gives back, how long one is stronger, and how long the next one takes.</summary>
    private const float AtPot = 1.5f, Bowl = 0.18f, Warm = 7, Cooks = 11;

    /// <summary>Heroes go round it, so far from its side.</summary>
    private const float HerosRoom = 0.25f;

    private const float LookSeconds = 1.5f, RingSize = 1.3f;
    private const int StitchesEach = 4;

    private SceneTowerDefence scene = null!;
    private SceneObject? ring;
    private string sign = "";
    private float nextBowl, struckAt, room;
    private int seconds;

    public static CampHelp Put(SceneTowerDefence scene, string model, string sign, Vector3 beside)
    {
        var made = new SceneObject("Help", scene.Object) { Position = beside }.AddComponent<CampHelp>();
        (made.scene, made.sign) = (scene, sign);
        made.room = made.Show(model, beside).GetComponent<ModelRenderer>()!.Model!.Halves.X + HerosRoom;
        if (scene.newSkill == TDNewSkillType.TowerImmunity)
            made.BeginMending();
        if (scene.newSkill == TDNewSkillType.HeroAttackUp)
            made.ring = made.Show("ring_help", beside, RingSize);
        return made;
    }

    /// <summary>Here comes a wave.</summary>
    public void OnWave()
    {
        if (scene.newSkill == TDNewSkillType.MonstersDizziness)
            CallLater(Greet, Greets);
    }

    protected override void OnFrame()
    {
        if (scene.isDungeonsEnd)
            Object.Active = false; // people talk where it stands
        if (scene.isDungeonsEnd || CharacterManager.Steered is not { } hero)
            return;
        foreach (var one in scene.players.Where(static one => one.IsStanding()))
            one.pm?.GoRound(Object.Position, room);
        if (ring == null)
            return;
        ring.Active = Time.Seconds >= nextBowl;
        if (!ring.Active || !BattleUtil.ReachPos(hero.Object.Position, Object.Position, AtPot))
            return;
        nextBowl = Time.Seconds + Cooks;
        hero.Hp(-(int)(Bowl * hero.maxHp), HUDType.Cure, true, null, false);
        scene.Strengthen(hero, Warm);
        Tell("soup", hero.Object.Position);
    }

    private static void Tell(string what, Vector3 place)
    {
        EffectPool.Instance.Show("Effect/Prefabs/Gear/" + what, place, LookSeconds);
        FightSounds.Tell("gear-" + what, CharacterManager.playerCS);
    }

    private SceneObject Show(string model, Vector3 place, float size = 1)
    {
        var made = new SceneObject(model, Object) { Position = place, LocalScale = new Vector3(size) }.LookLike(model);
        made.LookAt(place - Vector3.UnitZ); // to the player
        Rolling.Dust(place);
        return made;
    }

    private void BeginMending()
    {
        scene.Camp!.OnBeAttack += _ => struckAt = Time.Seconds;
        CallEvery(Mend, 1, 1);
    }

    private void Mend()
    {
        seconds++;
        if (scene.isDungeonsEnd || scene.Camp.Alive() is not { isDie: false, hpPercent: < 1 } fire || Time.Seconds < struckAt + Unstruck)
            return;
        fire.Hp(-(int)(Mends * fire.maxHp), HUDType.Cure, false, null, false);
        if (seconds % StitchesEach == 0)
            EffectPool.Instance.Show("Effect/Prefabs/Gear/thread", fire.Object.Position, LookSeconds);
    }

    private void Greet()
    {
        if (scene.isDungeonsEnd)
            return;
        Tell(sign, Object.Position);
        scene.Daze(Dazed);
    }
}
