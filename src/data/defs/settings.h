// What a deployment sets: the server's keys and the addresses outside of the game. assets/settings.json holds the
// values of the bundled server.
#pragma once

#include "engine/record/codec.h"

namespace zel {

struct Settings {
    RECORD(Settings)
    std::string version = "1.0.0";

    // Shared with the game server.
    std::string AesKey, AesIV;
    std::string SecureSalt;
    std::string password, salt;  // of enciphered packs

    std::string STORE_ID_IOS, STORE_ID_ANDROID;
    std::string URL_STORE;   // where newer games are: an address, or a page of the game server
    std::string URL_REVIEW;  // where players who like the game may say so: the same
    static std::string PageOf(const std::string& address, const std::string& server) {
        return address.find("://") == address.npos ? server + address : address;
    }
    std::string StorePage(const std::string& server) const { return PageOf(URL_STORE, server); }
    std::string URL_TWITTER_OFFICIAL, URL_LINE_OFFICIAL, URL_OFFICIAL_SUPPORT;
    std::string STR_MIRATIVE_APP_LINK, STR_MIRATIVE_VIEW_LINK;
    std::string URL_SHARE, URL_SHARE_MENU, URL_OFFICIAL;  // what players hand to others: addresses or pages, too
    std::string URL_POST_LINE, URL_POST_TWITTER;          // where a post is written, {0} being its text
    std::string URL_OFFER_WALL, URL_OFFER_WALL_2;         // paid offers of others; without an address there are none

    // Of the services that tell which advert brought a player, and that show adverts.
    std::string ATTRIBUTION_DEV_KEY, ATTRIBUTION_APP_ID;
    std::string AD_UNIT_NATIVE, AD_UNIT_REWARD;

    static const Settings& Get();
};

}  // namespace zel
