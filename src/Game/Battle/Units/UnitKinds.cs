namespace Harbour.Game;

/// <summary>What a unit does or is asked to do; buffs impose those from <see cref="CANNOTMOVE"/> on.</summary>
public enum STATUS
{
    NONE = -1, IDLE = 0, RUN = 1, PREPARE = 2, HIT = 3, DOWN = 4, DEAD = 5, SUMMON1 = 6, SUMMON2 = 7, SUMMON3 = 8, PATROL = 10,
    ATTACK01 = 11, ATTACK02 = 12, ATTACK03 = 13, ATTACK04 = 14, ATTACK05 = 15, CANNOTMOVE = 27, CANNOTATTACK = 28,
    CANNOTSKILL = 29, CANNOTCONTROL = 30, GUIDESKILL02 = 58, SKILL01 = 101, SKILL02 = 102, SKILL03 = 103, SKILL04 = 104,
}

/// <summary>Whose model a unit wears.</summary>
public enum ModelType { Hero, NPC }

/// <summary>Parts of the body that can carry an effect of their own.</summary>
public enum RolePart { Head, Body, Foot, LeftHand, RightHand, BodyTwo }

/// <summary>A hero's way through a battle of lanes.</summary>
public enum HeroAttackLine { none, leftLine, midLine, RightLine }

/// <summary>How much a unit's call for help counts in battles of lanes; towers prefer the higher.</summary>
public enum MobaAIPlayerPriority
{
    AutoNav = 0, Patrol = 1, Defense = 1, Monster = 2, Attack = 3, Protect = 4, FriendHeroLow = 5, CampLow = 6, TowerLow = 7,
    DefenseCamp = 8, DefenseTower = 9, FriendHeroHigh = 10, CampHigh = 11, TowerHigh = 12, BackHome = 14,
}

/// <summary>The heroes by the number of their model; everybody else is <see cref="None"/>.</summary>
public enum MobaObjectID
{
    None = 0, HeroBingnv = 101, HeroJumo, HeroShengqi, HeroShawang, HeroXiaoxiao, HeroKulouwang, HeroShangjinlieren,
    HeroTongkunvwang, HeroXiaohei, HeroXiongmao, HeroJiansheng, HeroShuiren, HeroDifa, HeroHuonv, HeroYinci, HeroChenmo,
    HeroXiaolu, HeroShenniu, HeroMeidusha, HeroBaihu, HeroShenling, HeroMori, HeroYingmo, HeroPaipaixiong, HeroSiwangqishi,
    HeroLanpang, HeroChaoxi, HeroWuyao, HeroXukong, HeroHuanci, HeroFengxingzhe, HeroFuwang, HeroLuosa, HeroTufu, HeroShiwang,
    HeroHuoqiang, HeroShushi, HeroShengTangCiKe, HeroZhouSi, HeroJunTuan, HeroSiwangxianzhi, HeroFengHuang,
    HeroBoSaiDong = 145,
}
