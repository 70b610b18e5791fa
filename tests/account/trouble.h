#pragma once

#include "../framework/moody_server.h"

namespace lumo {

// One of the ways in which a server lets the app down.
struct Trouble {
  const char* name;
  MoodyServer::Mood mood;
  int status;

  void Befall(MoodyServer& server, const std::string& path, const std::string& text) const {
    server.pages[path] = {text, mood, status};
    if (mood == MoodyServer::kAway) server.Stop();
  }
};
inline void PrintTo(const Trouble& trouble, std::ostream* out) { *out << trouble.name; }

inline const Trouble kTroubles[] = {{"400", MoodyServer::kWell, 400},       {"401", MoodyServer::kWell, 401},
                                    {"403", MoodyServer::kWell, 403},       {"500", MoodyServer::kWell, 500},
                                    {"Rubbish", MoodyServer::kBroken, 200}, {"Slow", MoodyServer::kSlow, 200},
                                    {"Away", MoodyServer::kAway, 200}};

}  // namespace lumo
