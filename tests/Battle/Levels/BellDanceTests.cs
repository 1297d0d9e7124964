using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What a woken bell gives: once in a fight everybody has to dance before a player who is nearly beaten. The first guest after it has woken shows it.</summary>
public sealed class BellDanceTests : IDisposable
{
    private readonly Host host = TestGame.Start([new TouchRouter(), .. EngineRoom.ForUnits]);

    public BellDanceTests() => UiRoot.Make();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(101, true, false)]
    [InlineData(105, true, false)]
    [InlineData(119, true, false)]
    [InlineData(201, true, true)]
    [InlineData(201, false, false)]
    [InlineData(203, true, false)]
    public void The_first_guest_after_a_bell_has_woken_dances_as_he_comes(int number, bool isSteered, bool dances)
    {
        using var level = new LevelTrial(host, number, "yx_010 12, yx_007 12");
        host.Run(0.5f);
        CharacterManager.playerCS!.pm!.isAutoMode = !isSteered;
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs != null, 5));
        var guest = level.Scene.bossCs!;
        Assert.True(host.RunUntil(() => guest.GetComponent<Boss_AI>()!.Enabled, 8));
        host.Run(0.3f);
        Assert.Equal((dances, false), (guest.GetComponent<BellDance>().Alive() != null, guest.IsOpen));
        host.Run(2.5f);
        Assert.Null(guest.GetComponent<BellDance>().Alive());
    }

    /// <summary>Nobody is saved without a press: whoever is nearly beaten as they ask takes heart. As long as the first bell is asleep a friend helps, and less. On auto nobody does.</summary>
    [Theory]
    [InlineData(203, true, 0, 0.4f)]
    [InlineData(203, false, 0, 0)]
    [InlineData(204, true, 0, 0)]
    [InlineData(117, true, 0.15f, 0)]
    [InlineData(105, true, 0.15f, 0)]
    public void Who_is_nearly_beaten_has_to_ask(int number, bool isSteered, float byItself, float forAPress)
    {
        using var level = Begin(number, isSteered);
        var (hero, foes) = (CharacterManager.playerCS!, level.Scene.enemy.Where(static foe => !foe.isDie).ToArray());
        foreach (var foe in foes)
            foe.Force = (0, 0);
        hero.Hp((int)(hero.maxHp * 0.8f), HUDType.DamageEnemy, false, foes[0], false);
        var before = hero.hpPercent;
        Assert.Equal(byItself > 0, host.RunUntil(() => hero.hpPercent > before + byItself - 0.05f && byItself > 0, 4));
        Assert.DoesNotContain(foes, static foe => foe.GetComponent<BellDance>().Alive() != null);
        Assert.Equal(forAPress > 0, HomeBell.Current!.IsNeeded);
        if (forAPress == 0)
            return;
        before = hero.hpPercent;
        HomeBell.Current.Ask();
        host.Run(1.5f);
        Assert.All(foes, static foe => Assert.NotNull(foe.GetComponent<BellDance>().Alive()));
        var taken = hero.currentHp;
        Assert.InRange(hero.hpPercent, before + forAPress - 0.1f, before + forAPress + 0.1f);
        for (var end = Time.Seconds + 2; Time.Seconds < end; host.Frame())
            hero.Hp(hero.maxHp / 2, HUDType.DamageEnemy, false, foes[0], false);
        Assert.True(hero.currentHp >= taken);
    }

    /// <summary>The newest bell hums first, and has something of its own for everybody. Afterwards they are as they were, and it is the turn of the one before it.</summary>
    [Theory]
    [InlineData(301, 2)]
    [InlineData(401, 3)]
    [InlineData(501, 4)]
    [InlineData(601, 5)]
    [InlineData(701, 6)]
    [InlineData(801, 7)]
    [InlineData(901, 8)]
    [InlineData(1001, 9)]
    public void Each_bell_has_something_of_its_own(int number, int bell)
    {
        using var level = Begin(number, isSteered: true);
        var (hero, foes) = (CharacterManager.playerCS!, level.Scene.enemy.Where(static foe => !foe.isDie).ToArray());
        hero.Hp((int)(hero.maxHp * 0.5f), HUDType.DamageEnemy, false, foes[0], false);
        var (before, paced, stone) = (hero.hpPercent, foes[0].Paced, foes[0].GetSkins()[0].Stone);
        Assert.Equal((bell, bell), (HomeBell.Current!.Next, HomeBell.Current.Left));
        HomeBell.Current.Ask();
        host.Run(1.5f);
        Assert.All(foes.Where(static foe => !foe.isDie), static foe => Assert.NotNull(foe.GetSkins()[0].Shape));
        Assert.True(host.RunUntil(() => !HomeBell.Current.IsHeard, 8));
        host.Run(0.1f);
        Assert.Equal(bell == 3, hero.hpPercent > before + 0.04f);
        Assert.All(foes.Where(static foe => !foe.isDie), foe => Assert.Equal((null, paced, stone), (foe.GetSkins()[0].Shape, foe.Paced, foe.GetSkins()[0].Stone)));
        Assert.Equal((bell - 1, bell - 1), (HomeBell.Current.Next, HomeBell.Current.Left));
    }

    /// <summary>Each bell hums once in a fight when the player asks for it. Whoever has used the only one isn't saved by it any more.</summary>
    [Theory]
    [InlineData(203, true, true)]
    [InlineData(203, false, false)]
    [InlineData(119, true, true)]
    [InlineData(117, true, false)]
    public void The_player_asks_the_bell_for_a_dance(int number, bool isSteered, bool dances)
    {
        using var level = Begin(number, isSteered);
        if (number == 119)
        {
            Assert.Equal(0, HomeBell.Current!.Left); // the only one, half asleep: it is kept for the guest
            MeetGuest(level);
        }

        var (hero, foes) = (CharacterManager.playerCS!, level.Scene.enemy.Where(static foe => !foe.isDie).ToArray());
        Assert.Equal(dances, HomeBell.Current!.IsReady);
        HomeBell.Current.Ask();
        host.Run(1.5f);
        Assert.All(foes, foe => Assert.Equal(dances, foe.GetComponent<BellDance>().Alive() != null));
        if (!dances)
            return;
        Assert.Equal(0, HomeBell.Current.Left);
        Assert.True(host.RunUntil(() => foes.All(static foe => foe.GetComponent<BellDance>().Alive() == null), 4));
        host.Run(1.1f); // first one sees what comes
        hero.Hp(hero.maxHp, HUDType.DamageEnemy, false, foes[0], false);
        Assert.True(hero.isDie);
    }

    /// <summary>One that is borrowed for the guest at the end of a chapter is there for him, also for who rings in the waves before him.</summary>
    [Fact]
    public void A_borrowed_bell_is_kept_for_the_guest()
    {
        using var level = Begin(219, isSteered: true);
        Assert.Equal((1, 1), (HomeBell.Current!.Next, HomeBell.Current.Left));
        HomeBell.Current.Ask();
        Assert.True(host.RunUntil(() => !HomeBell.Current.IsHeard, 10));
        Assert.Equal(0, HomeBell.Current.Left);
        MeetGuest(level);
        Assert.Equal((2, 1), (HomeBell.Current.Next, HomeBell.Current.Left));
    }

    /// <summary>Whatever has stood still for friends and bells goes on from there: a clock that ran back would have thrown everybody out of the picture.</summary>
    [Fact]
    public void The_time_of_tricks_never_runs_back()
    {
        using var level = Begin(203, isSteered: true);
        var bell = HomeBell.Current!;
        bell.Lend(1);
        host.Run(1.5f);
        bell.Ask();
        host.Run(0.5f);
        bell.HoldStill(0.5f);
        for (var (end, last) = (Time.Seconds + 5, 0f); Time.Seconds < end; host.Frame())
        {
            Assert.True(Time.Seconds - bell.Danced > last - 0.001f);
            last = Time.Seconds - bell.Danced;
        }

        Assert.False(bell.IsHeard);
    }

    /// <summary>A guest dances in the midst of his trick, and goes on with it as if nothing had been, however long it has lasted; blows count meanwhile, but leave some of it to his own joke, and end it once they can take no more. Who hands over to auto in that moment has nothing more of it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_trick_waits_until_the_dance_is_over(bool handsOver)
    {
        using var level = Begin(203, isSteered: true);
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs?.GetComponent<Boss_AI>() is { Enabled: true, IsAway: true }, 20));
        var (hero, guest) = (CharacterManager.playerCS!, level.Scene.bossCs!);
        var mind = guest.GetComponent<Boss_AI>()!;
        host.Run(1);
        Fight.Put(hero, guest.Object.Position + new System.Numerics.Vector3(0, 0, 2));
        hero.Hp((int)(hero.currentHp - hero.maxHp * 0.2f), HUDType.DamageEnemy, false, guest, false);
        HomeBell.Current!.Ask();
        Assert.True(host.RunUntil(() => guest.GetComponent<BellDance>().Alive() != null, 1));
        host.Run(1);
        var (does, at) = (mind.Does, guest.Object.Position);
        Assert.False(guest.Invincible);
        guest.Hp(guest.maxHp * 2, HUDType.DamagePlayer, false, hero, false);
        Assert.InRange(guest.hpPercent, 0.3f, 0.8f);
        if (handsOver)
            CharacterManager.GetOrCreate().SwitchAutoMode(true);
        host.Run(handsOver ? 0.1f : 0.5f);
        Assert.Equal(!handsOver, guest.GetComponent<BellDance>().Alive() != null);
        if (handsOver)
        {
            Assert.Equal((0f, false), (hero.Keeps, hero.Invincible));
            return;
        }

        Assert.Equal((does, at), (mind.Does, guest.Object.Position));
        Assert.True(host.RunUntil(() => guest.GetComponent<BellDance>().Alive() == null, 1.5f)); // he has lost all that he can lose there
        host.Run(0.1f);
        Assert.Equal((does, true), (mind.Does, guest.Invincible));
        Assert.True(host.RunUntil(() => guest.Object.Position != at, 8));
    }

    /// <summary>Nobody reaches him on his barrels: he comes down for it, and then goes on up there.</summary>
    [Fact]
    public void Who_is_up_on_his_barrels_dances_where_one_can_strike_him()
    {
        using var level = Begin(219, isSteered: true);
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs?.GetComponent<Boss_AI>() is { Enabled: true, IsAway: true }, 20));
        host.Run(1);
        var (hero, guest) = (CharacterManager.playerCS!, level.Scene.bossCs!);
        var high = guest.Object.Position.Y;
        Assert.True(HomeBell.Current!.Ask());
        host.Run(1);
        Assert.True(guest.Object.Position.Y < high - 1);
        var before = guest.hpPercent;
        guest.Hp(guest.maxHp / 10, HUDType.DamagePlayer, false, hero, false);
        Assert.True(guest.hpPercent < before);
        Assert.True(host.RunUntil(() => !HomeBell.IsDance, 8));
        host.Run(0.5f);
        Assert.True(guest.Object.Position.Y > high - 0.5f);
    }

    /// <summary>Who has danced has lost time, and yet what the player presses afterwards counts at its moment: no lump hangs in the air.</summary>
    [Fact]
    public void After_a_dance_a_press_counts_at_once()
    {
        const float danced = 5, flies = 2.5f;
        using var level = Begin(101, isSteered: true);
        HomeBell.Current!.HoldStill(danced);
        host.Run(danced + 0.5f);
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs?.GetComponent<Boss_AI>() is { Enabled: true, IsAway: true }, 20));
        var guest = level.Scene.bossCs!;
        var mind = guest.GetComponent<Boss_AI>()!;
        Assert.True(host.RunUntil(() => mind.WantsBlow == true, 8));
        var before = guest.hpPercent;
        FightTouch.PressedAt = Time.Seconds;
        Assert.True(host.RunUntil(() => guest.hpPercent < before, flies));
    }

    /// <summary>It goes with their game: the schoolmistress can't look round as she dances, and whoever stands behind her then has won. Red ground isn't seen meanwhile, and has the time afterwards that it had left.</summary>
    [Theory]
    [InlineData(205)]
    [InlineData(215)]
    public void Whoever_rings_in_the_midst_of_a_trick_is_ahead_in_it(int number)
    {
        using var level = Begin(number, isSteered: true);
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs?.GetComponent<Boss_AI>() is { Enabled: true, IsAway: true }, 20));
        var (hero, guest) = (CharacterManager.playerCS!, level.Scene.bossCs!);
        host.Run(1);
        Fight.Put(hero, guest.Object.Position + new System.Numerics.Vector3(0, 0, 1.1f));
        var left = Left();
        Assert.True(HomeBell.Current!.IsReady);
        HomeBell.Current.Ask();
        host.Run(1.5f);
        Assert.NotNull(HomeBell.Current.Asks);
        Assert.False(EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, isSeen: true));
        var before = guest.hpPercent;
        Assert.True(host.RunUntil(() => !HomeBell.Current.IsHeard, 5));
        host.Run(0.5f);
        if (number == 205)
        {
            Assert.True(guest.hpPercent < before - 0.1f);
            return;
        }

        Assert.True(EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, isSeen: true));
        Assert.InRange(Left(), left - 0.8f, left - 0.3f);

        static float Left() => EffectBossWarn.Shown.Select(static mark => mark.Lands).DefaultIfEmpty().Max() - Time.Seconds;
    }

    /// <summary>Who is already in the air as the player rings comes down harmlessly, and blows are worth something, however little of his game is left.</summary>
    [Fact]
    public void Nobody_is_hit_while_everybody_dances()
    {
        using var level = Begin(217, isSteered: true);
        MeetGuest(level);
        var (hero, guest) = (CharacterManager.playerCS!, level.Scene.bossCs!);
        Assert.True(host.RunUntil(() => EffectBossWarn.IsMarkedFor(hero, hero.Object.Position, isSeen: true) && guest.GetComponent<Boss_AI>()!.IsAway, 20));
        guest.SetCurrentHp((int)(guest.maxHp * 0.45f));
        HomeBell.Current!.Ask();
        Assert.True(host.RunUntil(() => guest.GetComponent<BellDance>().Alive() != null, 2));
        var before = hero.currentHp;
        while (HomeBell.Current.IsHeard)
        {
            Assert.True(hero.currentHp >= before);
            guest.Hp(guest.maxHp / 20, HUDType.DamagePlayer, false, hero, false);
            host.Frame();
        }

        Assert.InRange(guest.hpPercent, 0.24f, 0.4f);
        Assert.False(EffectBossWarn.IsMarkedFor(hero, hero.Object.Position));
    }

    /// <summary>Nobody beats the pier of 1-9, who only wants to float; but whoever has him dance as he does doesn't strike for nothing.</summary>
    [Fact]
    public void Whoever_floats_is_struck_as_he_dances()
    {
        GameLibrary.mapOrdinary[100] = new() { [119] = [1, 0, 0] }; // whoever comes back to him has a bell
        using var level = Begin(117, isSteered: true);
        MeetGuest(level);
        var (hero, guest) = (CharacterManager.playerCS!, level.Scene.bossCs!);
        var mind = guest.GetComponent<Boss_AI>()!;
        guest.SetCurrentHp((int)(guest.maxHp * 0.55f));
        Assert.True(host.RunUntil(() => mind.IsAway, 20));
        mind.Meet(); // the tide
        host.Run(1.5f);
        Fight.Put(hero, guest.Object.Position + new System.Numerics.Vector3(0, 0, 1.1f));
        HomeBell.Current!.Ask();
        Assert.True(host.RunUntil(() => guest.GetComponent<BellDance>().Alive() != null, 3));
        var before = guest.hpPercent;
        while (HomeBell.Current.IsHeard)
        {
            guest.Hp(guest.maxHp / 20, HUDType.DamagePlayer, false, hero, false);
            host.Frame();
        }

        Assert.InRange(guest.hpPercent, 0.1f, before - 0.1f);
    }

    private void MeetGuest(LevelTrial level)
    {
        foreach (var foe in level.Scene.enemy.ToArray())
            foe.Hp(foe.currentHp, HUDType.DamageEnemy, false, CharacterManager.playerCS, false);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs?.GetComponent<Boss_AI>() is { Enabled: true }, 20));
        Fight.Put(level.Scene.bossCs!, CharacterManager.playerCS!.Object.Position + new System.Numerics.Vector3(0, 0, 2));
    }

    private LevelTrial Begin(int number, bool isSteered)
    {
        var level = new LevelTrial(host, number, "yx_010, yx_007"); // who has grown further bears more
        level.Scene.RunTime();
        host.Run(0.5f);
        CharacterManager.GetOrCreate().SwitchAutoMode(!isSteered);
        Assert.True(host.RunUntil(() => level.Scene.enemy.Exists(static foe => !foe.isDie), 20));
        host.Run(1);
        foreach (var foe in level.Scene.enemy)
            Fight.Put(foe, CharacterManager.playerCS!.Object.Position + new System.Numerics.Vector3(0, 0, 2));
        return level;
    }
}
